// Components that are written in their headers alone: here they become a part of the program.
#include "DisableSceneObjectIfConfig.h"
#include "GameUpdate.h"
#include "GarageCharacter.h"
#include "TemplateInstantiator.h"
#include "UIBanController.h"
