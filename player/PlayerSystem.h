#pragma once
// The signed-in player, what the server switches on for him, and all that is his alone:
//
//   Systems().Player()->PlayerInfo.Gold.Value()
//
// Nearly every file includes this one, so it only names its members: include the header of each one that is used.

#include <memory>

#include "app/KelSystemManager.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"

class PersonalDecoProvider;
class PlayerModel;

class PlayerSystem : public KelBaseSystem {
    // Makes a member of whichever class it stands for, and binds it if it is a controller.
    struct NewMember {
        PlayerSystem* system;
        template <class T>
        operator T&() const;
    };
    std::vector<std::shared_ptr<void>> members;

public:
    explicit PlayerSystem(KelSystemManager& manager);

    // ---- models/ ----
    class CurrentPlayerModel& PlayerInfo = NewMember{this};              // PlayerModel.h
    struct PVPProtectRatioInfo& PVPProtectRatioInfo = NewMember{this};   // PlayerModel.h
    class TimeToGoldConvertion& TimeToGoldConvertion = NewMember{this};  // GoldConvertions.h
    class ResToGoldConvertion& ResToGoldConvertion = NewMember{this};    // GoldConvertions.h
    class WorldInfoDataProvider& WorldInfoDataProvider = NewMember{this};
    struct LordInfo& LordInfo = NewMember{this};
    class BirthDayModel& BirthDayModel = NewMember{this};
    struct GlacierAccountUrlModel& GlacierAccountUrlModel = NewMember{this};
    // ---- config/ ----
    struct DataConfigModel& DataConfig = NewMember{this};
    class UnlockDataProvider& UnlockDataProvider = NewMember{this};
    // ---- power/ ----
    class PlayerPowerCtrl& PowerCtrl = NewMember{this};
    // ---- profession/ ----
    class PlayerAgentEffectProvider& AgentEffectProvider = NewMember{this};
    // ---- decorations/ ----
    ::PersonalDecoProvider& OwnPersonalDecoProvider = NewMember{this};
    ::PersonalDecoProvider& VisitPersonalDecoProvider = NewMember{this};
    ::PersonalDecoProvider& PersonalDecoProvider();  // of the player whose city is shown

    ReactiveProperty<bool> Bind_Weixin;
    bool First_Login_Weixin = false;
    int32_t Birthday_Month = 0, Birthday_Day = 0;

    // ---- windows ----
    void ShowPlayerInfoView(const std::string& title, const std::string& playerUid) { Unbuilt(); }  // no uid: his own
    void ShowPlayerInfoView(const std::string& title, int64_t locationId) { Unbuilt(); }
};
