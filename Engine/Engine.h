#pragma once

// All that most components need. Parts that only a few use are included by name.
#include "Content/Templates.h"
#include "Events/ActionList.h"
#include "Events/Callback.h"
#include "Events/HandlerList.h"
#include "Log/Log.h"
#include "Maths/Color.h"
#include "Maths/Curve.h"
#include "Maths/Pose.h"
#include "Objects/Layers.h"
#include "Objects/SceneObject.h"
#include "Routines/Routine.h"
#include "Scenes/AppNotices.h"
#include "Scenes/Scene.h"
#include "Time/Time.h"
