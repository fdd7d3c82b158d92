#pragma once
#include "Dal/DAL/Handler/ResponseHandler.h"

// What the operations of the API answer, without how they ask.
namespace DAL {
    // Where something that the backend keeps is asked for, and where its changes go.
    struct Routes {
        const char *get, *set;
    };

    using Marrow::Common::AloneValueResponse;
    using Marrow::Common::ListItemResponse;
    using Marrow::Common::Response;
}
