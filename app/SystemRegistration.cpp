#include "app/SystemRegistration.h"

#include "activities/framework/ActivitySystem.h"
#include "airforce/core/AirforceSystem.h"
#include "alliance/core/AllianceSystem.h"
#include "app/audio/AudioSystem.h"
#include "app/display/DisplayCaseSystem.h"
#include "app/notifications/NotificationSystem.h"
#include "assets/content/DownloadContentSystem.h"
#include "battle/modes/plug/RTSPlugSystem.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/operations/BuildOperationSystem.h"
#include "city/queues/QueueSystem.h"
#include "city/research/ScienceSystem.h"
#include "city/resources/ResourceSystem.h"
#include "city/troops/TroopsSystem.h"
#include "effects/BuffComputationSystem.h"
#include "effects/status/BuffSystem.h"
#include "heroes/core/HeroSystem.h"
#include "login/LoginSystem.h"
#include "login/legal/JpLawSystem.h"
#include "login/legal/PolicySystem.h"
#include "login/session/DeviceInfoSystem.h"
#include "login/session/SessionSystem.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/ranks/RankSystem.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/quests/QuestSystem.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/story/ComicSystem.h"
#include "progression/vip/VipSystem.h"
#include "scene/core/SceneSystem.h"
#include "scene/inspection/InspectionSystem.h"
#include "settings/SettingSystem.h"
#include "social/chat/ChatSystem.h"
#include "social/mail/MailSystem.h"
#include "towerdefence/TDSystem.h"
#include "worldmap/core/WorldMapSystem.h"

namespace {
// For a system that exists before the login: its place among those.
constexpr int BeforeLogin(int place) { return place; }
}  // namespace

// RegisterSystem<System>(order). Systems are installed and loaded by order, then by row; those below 100 are what most
// others use. A new system also needs its getter in SystemList.h.
std::vector<SystemRegistration> RegisteredSystems() {
    // clang-format off
    return {
        RegisterSystem<NetSystem>(30, BeforeLogin(3)),
        RegisterSystem<AudioSystem>(40),
        RegisterSystem<BuffComputationSystem>(50),
        RegisterSystem<SessionSystem>(60, BeforeLogin(6)),
        RegisterSystem<PlayerSystem>(65),
        RegisterSystem<SceneSystem>(100, BeforeLogin(2)),
        RegisterSystem<ActivitySystem>(100),
        RegisterSystem<AirforceSystem>(100),
        RegisterSystem<AllianceSystem>(100),
        RegisterSystem<BuffSystem>(100),
        RegisterSystem<BuildingSystem>(100),
        RegisterSystem<BuildOperationSystem>(100),
        RegisterSystem<ChatSystem>(100),
        RegisterSystem<DeviceInfoSystem>(100, BeforeLogin(1)),
        RegisterSystem<DownloadContentSystem>(100),
        RegisterSystem<GuideSystem>(100),
        RegisterSystem<HeroSystem>(100),
        RegisterSystem<IAPSystem>(100),
        RegisterSystem<ItemSystem>(100),
        RegisterSystem<LoginSystem>(100, BeforeLogin(4)),
        RegisterSystem<MailSystem>(100),
        RegisterSystem<NotificationSystem>(100),
        RegisterSystem<QuestSystem>(100),
        RegisterSystem<QueueSystem>(100),
        RegisterSystem<RankSystem>(100),
        RegisterSystem<ResourceSystem>(100),
        RegisterSystem<ScienceSystem>(100),
        RegisterSystem<SettingSystem>(100),
        RegisterSystem<TroopsSystem>(100),
        RegisterSystem<VipSystem>(100),
        RegisterSystem<WorldMapSystem>(100),
        RegisterSystem<ComicSystem>(100),
        RegisterSystem<DisplayCaseSystem>(100),
        RegisterSystem<JpLawSystem>(100, BeforeLogin(5)),
        RegisterSystem<InspectionSystem>(100, BeforeLogin(7)),
        RegisterSystem<PolicySystem>(100),
        RegisterSystem<RTSPlugSystem>(100),
        RegisterSystem<TDSystem>(100),
    };
    // clang-format on
}
