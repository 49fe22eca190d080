/*
 * Creates and keeps the parts of PlayerSystem, and picks among those that depend on where the
 * player is. NewMember turns into a reference to whatever type is wanted, makes that object and
 * leaves its owner in mMembers. The constructor then lists the providers that
 * GetWorldMapDataProvider searches. The includes are needed for the making, which must know each
 * type in full.
 */
#include "player/PlayerSystem.h"

#include "activities/alliances/battleleague/BattleLeagueDataProvider.h"
#include "activities/alliances/bigsmash/BigSmashDataProvider.h"
#include "activities/alliances/toysoldierhq/ToySoldierDataProvider.h"
#include "activities/battles/nationalwar/NationWarDataProvider.h"
#include "activities/battles/singlepvp/SinglePVPDataProvider.h"
#include "activities/framework/DownloadGuideController.h"
#include "city/troops/weapons/TroopsWeaponDataProvider.h"
#include "config/general/GoodsTables.h"
#include "heroes/recruit/RecruitController.h"
#include "player/assistant/AssistantCtrl.h"
#include "player/certification/CertificationController.h"
#include "player/config/DataConfigModel.h"
#include "player/config/UnlockDataProvider.h"
#include "player/controllers/BattleOfficerDataProvider.h"
#include "player/controllers/PlayerInfoDataHandler.h"
#include "player/controllers/PlayerLevelUpCtrl.h"
#include "player/controllers/SearchDataProvider.h"
#include "player/decorations/LordIndividuationCtrl.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/friends/FriendController.h"
#include "player/friends/mentors/MasterApprenticeCtrl.h"
#include "player/heads/PlayerHeroIconCtrl.h"
#include "player/heads/PlayerPicCtrl.h"
#include "player/models/BirthDayModel.h"
#include "player/models/GlacierAccountUrlModel.h"
#include "player/models/GoldConvertions.h"
#include "player/models/LordInfo.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "player/power/PlayerPowerCtrl.h"
#include "player/profession/AgentQualificationController.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "player/profession/talents/LordTalentEffectProvider.h"
#include "player/profile/LordDetailConfigProvider.h"
#include "player/profile/ResPedLarVerifyController.h"
#include "player/ranks/Questionnaire.h"
#include "scene/core/SceneSystem.h"

// T is deduced from the reference being initialised, so a member's declared type alone decides
// what is made.
template <class T>
PlayerSystem::NewMember::operator T&() const {
    const auto keepMember = [this](auto owner) -> T& {
        // The owner may be one of several pointer types; wrapping it in a shared_ptr gives
        // mMembers one form for all. The returned reference is good only while mMembers keeps that
        // owner.
        system->mMembers.push_back(std::make_shared<decltype(owner)>(owner));
        return *owner;
    };
    // The order matters: a controller is registered even if it is also Counted, and a type gets
    // the PlayerSystem only if it can't be made without arguments.
    if constexpr (std::is_base_of_v<ISystemController, T>)
        return keepMember(AddController<T>(system));
    else if constexpr (std::is_base_of_v<Counted, T>)
        return keepMember(Make<T>());
    else if constexpr (std::is_default_constructible_v<T>)
        return keepMember(std::make_shared<T>());
    else
        return keepMember(std::make_shared<T>(*system));
}

PlayerSystem::PlayerSystem(KelSystemManager& manager) : KelBaseSystem(manager) {
    WorldMapDataProviderList = {&SinglePVPDataProvider, &BattleLeagueDataProvider, &ToySoldierDataProvider,
                                &NationWarDataProvider};
    // Clears what an earlier login may have left in GoodsConfig; ParseInitItems fills it again.
    GoodsConfig::SetItemPressure({}, {});  // only a server that takes goods off sale tells of them
}

::PersonalDecoProvider& PlayerSystem::PersonalDecoProvider() {
    // The answer changes when a visit begins or ends, so ask anew instead of keeping the
    // reference. Without a scene it is the player's own.
    Ptr<SceneSystem> scene = Manager().Scene();
    return scene != nullptr && scene->IsInVisitLayer() ? VisitPersonalDecoProvider : OwnPersonalDecoProvider;
}

Ptr<IWorldMapSizeOverride> PlayerSystem::GetWorldMapDataProvider(int32_t crossServerState) {
    // The first provider of that type wins, in the constructor's order; callers must expect null
    // when none matches.
    for (IWorldMapSizeOverride* provider : WorldMapDataProviderList)
        if (provider->GetType() == crossServerState) return provider;
    return nullptr;
}
