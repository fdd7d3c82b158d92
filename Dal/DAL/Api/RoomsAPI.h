/*
 * Declares the single call that asks for an Admission.
 */
#pragma once
#include "Dal/Marrow/Common/Rooms.h"
#include "Replies.h"

namespace DAL::Common {
    class RoomsAPI {
    public:
        static Reply<AloneValueResponse<Marrow::Common::Rooms::Admission>> Enter();
    };
}
