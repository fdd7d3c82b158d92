#pragma once
#include "Dal/DAL/Handler/BaseServerApi.h"
#include "Replies.h"

// What the operations of the API are made of. All of them answer at once, with a handler of what is still to come.
namespace DAL {
    using Marrow::Common::AloneValueRequest;
    using Marrow::Common::ListRequest;
    using Marrow::Common::Param;
    using Marrow::Common::SimpleRequest;
    using Fields = decltype(SimpleRequest::CustomValues);

    // Asks for something, or changes something that a few fields can say, now.
    template <class TResponse>
    Reply<TResponse> Get(const std::string& route, Param params = Param::UserId, const Fields& fields = {}) {
        SimpleRequest request(route);
        request.Params = params;
        request.CustomValues = fields;
        return BaseServerApi::CallServerAsync<TResponse>(request);
    }
    template <class T>
    Reply<ListItemResponse<T>> GetList(const std::string& route) {
        return Get<ListItemResponse<T>>(route);
    }
    template <class T>
    Reply<AloneValueResponse<T>> GetValue(const std::string& route, Param params = Param::UserId) {
        return Get<AloneValueResponse<T>>(route, params);
    }

    // Changes something, now.
    template <class TResponse = Response, class TRequest>
    Reply<TResponse> Send(TRequest request, Param params = Param::Data | Param::Token) {
        request.Params = params;
        return BaseServerApi::CallServerAsync<TResponse>(request);
    }
    template <class TResponse = Response, class T>
    Reply<TResponse> SendValue(const std::string& route, const T& value, Param params = Param::Data | Param::Token) {
        return Send<TResponse>(AloneValueRequest<T>(route, value), params);
    }

    // Changes something when the transfer worker comes to it: that can't get lost.
    template <class TRequest>
    Reply<Response> SendLater(TRequest request, Param params = Param::Data | Param::Token) {
        request.IsPostpone = true;
        return Send(std::move(request), params);
    }
    template <class T>
    Reply<Response> SendListLater(const std::string& route, const std::vector<T>& items) {
        return SendLater(ListRequest<T>(route, items));
    }
    template <class T>
    Reply<Response> SendValueLater(
        const std::string& route, const T& value, Param params = Param::Data | Param::Token) {
        return SendLater(AloneValueRequest<T>(route, value), params);
    }
    inline Reply<Response> SendFieldsLater(
        const std::string& route, const Fields& fields, Param params = Param::Token) {
        SimpleRequest request(route);
        request.CustomValues = fields;
        return SendLater(std::move(request), params);
    }

    template <class T>
    std::string Number(T value) {
        return std::to_string(int64_t(value));
    }
}
