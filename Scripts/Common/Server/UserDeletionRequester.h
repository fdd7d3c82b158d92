#pragma once
#include <optional>
#include <string>

#include "Dal/DAL/Api/UserAPI.h"

// The code with which a player has his account deleted, and the page
// where he does that. Both are there a moment after this is made.
class UserDeletionRequester : public Referable {
public:
    UserDeletionRequester();

    std::string GetDeletionGuid() const;                                        // all zeros when there is none
    std::string GetDeletionId() const;                                          // with his number, as the page takes it
    const std::optional<std::string>& GetRequestLink() const { return _link; }  // none until it is known

private:
    void OnReply(const Marrow::Common::AloneValueResponse<Marrow::Profiles::UserDelete>& reply);
    void Take(const std::string& guid);

    std::string _root;
    bool _isComplex = false;  // the page is told whose account it is
    std::optional<std::string> _guid, _link;
};
