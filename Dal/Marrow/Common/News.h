/*
 * Plain records for news, for the requests that ask for them, and for the numbers that tie a news
 * item to stores and prizes. They hold no logic. Each DESCRIBE names the base and the fields that
 * belong to the record's description, so a new field has to be added there too.
 */
#pragma once
#include "Dal/Marrow/Legacy/Item.h"
#include "Request.h"
#include "Response.h"

namespace Marrow::Common::News {
    struct News {
        int16_t Id = 0;
        bool ActiveButton = false;
        std::string ButtonName, ButtonLink;
        bool Active = false, ActivePicture = false;
        std::string PictureLink, Note;
        // Language and NewsType both count from 1, so a zeroed value would match no enumerator;
        // hence the explicit defaults.
        Enums::Language Lang = Enums::Language::English;
        Enums::NewsType Type = Enums::NewsType::Announcement;
        std::string Description;

        DESCRIBE(News, (),
            (Id, ActiveButton, ButtonName, ButtonLink, Active, ActivePicture, PictureLink, Note, Lang, Type,
                Description))
    };
    struct NewsExpanded : News {
        std::vector<uint8_t> Stores;

        DESCRIBE(NewsExpanded, (News), (Stores))
    };
    // An older way to ask for them: today plain fields do that.
    struct NewsRequest : Request {
        Enums::Language Language = Enums::Language::English;
        Enums::Store Store = Enums::Store::Unknown;

        // Leaves ActionPath empty, and there is no constructor that takes a route: whoever makes
        // the request sets it afterwards.
        NewsRequest() = default;
        DESCRIBE(NewsRequest, (Request), (Language, Store))
    };
    struct NewsPersonalRequest : Request {
        Enums::Language Language = Enums::Language::English;

        NewsPersonalRequest() = default;
        DESCRIBE(NewsPersonalRequest, (Request), (Language))
    };
    struct NewsVideoChanell : Item {
        std::string PictureLink, ButtonLink, Description;
        int16_t Order = 0;

        DESCRIBE(NewsVideoChanell, (Item), (PictureLink, ButtonLink, Description, Order))
    };
    // Pairs one news item with one store, so an item in three stores takes three rows.
    struct GroupRow {
        int16_t NewsID = 0;
        uint8_t StoreID = 0;

        DESCRIBE(GroupRow, (), (NewsID, StoreID))
    };
    struct NewsPrizeinfo {
        // 64 bits wide, unlike the two 16-bit numbers below: don't pass it through their type.
        int64_t UserPrizeId = 0;
        int16_t PrizeId = 0, NewsId = 0;

        DESCRIBE(NewsPrizeinfo, (), (UserPrizeId, PrizeId, NewsId))
    };
}
