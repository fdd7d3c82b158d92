#pragma once
#include "ConfigurationValues.h"
#include "GameDataValues.h"
#include "Messages.h"
#include "ObjectTrees.h"
#include "RoomValues.h"
#include "StoredValues.h"
#include "TextureTexts.h"
#include "WaitingRoutines.h"

// The small helpers that the whole game calls, under one name. Each group has a file of its own.
class PropManager : public ConfigurationValues,
                    public GameDataValues,
                    public StoredValues,
                    public ObjectTrees,
                    public RoomValues,
                    public TextureTexts,
                    public WaitingRoutines {
public:
    static void SendGlobalMessage(const std::string& text, float time) { Messages::Show(text, time); }

    static int GetTier(int level);  // as ConfigurationValues says it; a level below 0 is the player's own
    static bool IsMobilePlatform();
    static bool IsMousePressed();
    static void SetVipNickname(const Ref<class Label>& labelNickname, const std::string& nickName, int vipLevel,
        Ref<class Label> labelVipLevel = {});
};
