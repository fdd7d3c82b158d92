/*
 * Builds the form that goes to the backend, and checks or logs the text that comes back. These
 * steps don't depend on the type of the response, so the templates in the header share them.
 */
#include "BaseServerApi.h"

using Marrow::Common::Has;
using Marrow::Common::Param;

DAL::DataTransportTask DAL::BaseServerApi::MakeTask(const Marrow::Common::Request& request, const std::string& json) {
    // Host and path are joined as they are, so a slash between them must come from one of the two.
    DataTransportTask task{request.CustomValues, Settings::WebHost() + request.ActionPath, request.Headers};
    if (!task.Address.starts_with("http://") && !task.Address.starts_with("https://"))
        throw BadValue("the backend's address must begin with http:// or https://");
    // Data with UserId gives data, token and userId, in this order; Token alone gives only the
    // token.
    if (Has(request.Params, Param::Data)) task.Parameters.emplace_back("data", json);
    // Whoever asks for what is kept of a player proves that he is it.
    if (Has(request.Params, Param::Token) || Has(request.Params, Param::UserId))
        task.Parameters.emplace_back("token", Settings::Token);
    if (Has(request.Params, Param::UserId)) task.Parameters.emplace_back("userId", std::to_string(Settings::UserId()));
    return task;
}

bool DAL::BaseServerApi::ReadObject(const std::string& text, std::string& mistake) {
    Json json;
    if (!Json::Parse(text, json, &mistake)) return false;
    // A text such as [1] is valid JSON and still refused, with this as the reason.
    if (!json.IsObject()) mistake = "it is no object";
    return json.IsObject();
}

void DAL::BaseServerApi::LogUnreadable(const std::string& type, const std::string& text, std::string mistake) {
    // Without the mark find gives npos, and min then keeps the full size, so resize never makes
    // the text longer.
    mistake.resize(std::min(mistake.size(), mistake.find("; last read")));  // which may quote half a secret
    InnerLogger::Information("Ошибка при попытке распарсить ответ сервера. Ожидался: " + type +
        " Получен: " + InnerLogger::WithoutSecrets(text) + ". Сообщение: " + mistake + " ");
}
