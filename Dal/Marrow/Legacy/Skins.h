/*
 * Records of the skins that a player owns, simple, painted or suites, and of the one in use, told
 * by its number and its type together.
 */
#pragma once
#include "Dal/Marrow/Common/Response.h"
#include "Item.h"

namespace Marrow::Legacy::Skins {
    enum class SkinType : uint8_t { Simple = 1, Custom, Suite };

    struct UserSkin : Common::Item {
        DESCRIBE(UserSkin, (Item), ())
    };
    struct UserSkinCustom : UserSkin {
        std::string Data;  // the painted picture, as text

        DESCRIBE(UserSkinCustom, (UserSkin), (Data))
    };
    struct UserSuite : UserSkin {
        DESCRIBE(UserSuite, (UserSkin), ())
    };

    struct SkinState {
        int16_t SkinId = 0;
        SkinType Type = SkinType::Simple;

        // Compares number and type, so skin 5 as Simple differs from skin 5 as Suite.
        bool operator==(const SkinState&) const = default;
    };
    struct SkinCurrentResponse : Common::Response {
        int16_t SkinId = 0;
        SkinType Type{};  // none when the answer names none

        DESCRIBE(SkinCurrentResponse, (Response), (SkinId, Type))
    };
}
