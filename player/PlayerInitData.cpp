// Passes each part of the server's first data to its feature. A feature that lives in PlayerSystem adds its line here.
// Only live servers send "first_login", "bind_weixin", "first_login_weixin", "christmas2018_privilege",
// "world_fire_spd" and "item_pressure".

#include "activities/alliances/battleleague/BattleLeagueDataProvider.h"
#include "activities/alliances/bigsmash/BigSmashDataProvider.h"
#include "activities/alliances/toysoldierhq/ToySoldierDataProvider.h"
#include "activities/battles/nationalwar/NationWarDataProvider.h"
#include "activities/battles/singlepvp/SinglePVPDataProvider.h"
#include "app/AppBase.h"
#include "app/platform/PublishHelper.h"
#include "app/plugins/PluginManager.h"
#include "city/troops/weapons/TroopsWeaponDataProvider.h"
#include "config/general/GoodsTables.h"
#include "engine/text/Parse.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "heroes/core/HeroEvaluateMgr.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/recruit/RecruitController.h"
#include "login/channels/ThirdChannelLogin.h"
#include "login/session/SessionSystem.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/assistant/AssistantCtrl.h"
#include "player/certification/CertificationController.h"
#include "player/config/DataConfigModel.h"
#include "player/config/UnlockDataProvider.h"
#include "player/controllers/BattleOfficerDataProvider.h"
#include "player/controllers/PlayerInfoDataHandler.h"
#include "player/controllers/PlayerLevelUpCtrl.h"
#include "player/decorations/LordIndividuationCtrl.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/friends/FriendController.h"
#include "player/friends/mentors/MasterApprenticeCtrl.h"
#include "player/heads/PlayerHeroIconCtrl.h"
#include "player/models/BirthDayModel.h"
#include "player/models/GlacierAccountUrlModel.h"
#include "player/models/GoldConvertions.h"
#include "player/models/LordInfo.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "player/profession/AgentQualificationController.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "player/profession/gems/AgentGemControl.h"
#include "player/profession/talents/LordTalentEffectProvider.h"
#include "player/profile/ResPedLarVerifyController.h"

namespace {

// Runs only when OnInitialize reads the first data, not after a lost line or a move. A new player
// is reported as registered before the login is reported as complete, so both events go out for
// him.
void ReportLogin(const PlayerModel& player, bool isFirst) {
    if (isFirst) {
        AnalyticsHelper::Instance().TriggerEventRegistCompleted(player.Uid);
        Systems().Net()->SendClientDebugCommand("RegistAccountFPS", std::to_string(AppBase::TargetFrameRate()));
    }
    AnalyticsHelper::Instance().TriggerEventLoginComplete();
    if (Ptr<IThirdChannelLogin> store = ThirdChannelLoginHelper::ChannelLogin()) {
        std::vector<std::string> values;  // two stores want to know when a new player has registered
        // Other stores, and these two for a player who isn't new, get an empty list; the call
        // itself is made in either case.
        if (isFirst && (PublishHelper::IsKEL_Android_BiLiBiLi_CN() || PublishHelper::IsKEL_Android_UC_CN()))
            values = {std::to_string(User().RegisterTimeInSec)};
        store->DoChannelSDKReportPlayerInfo(values);
    }
    PluginManager::UpdateBuglyUserId(player.Uid);
}

// When the server sends the player's data.
enum Occasion {
    // The values are single bits, so that one line of ReadPlayerData can name several occasions
    // with |. A further occasion needs the next free bit, 8.
    AtLogin = 1,
    AtMove = 2,         // to another kingdom: reads what differs from server to server
    AfterLostLine = 4,  // after a short loss of the line, with which replies and pushes may have been lost
};

void ReadDataConfig(PlayerSystem& player, const SFSObject& data) {
    // Data without this part leave all prices and settings here as they are. At the login
    // OnInitialize tests for the same part and returns false when it is missing.
    const SFSObject config = data.GetSFSObject("dataConfig");
    if (!config) return;
    player.TimeToGoldConvertion.ParseData(config);
    player.ResToGoldConvertion.ParseData(config);
    player.FreeSpeedUpTime.ParseOnInit(config);
    player.DataConfig.ParseFrom(config);
    // This key lies beside "dataConfig", not in it, hence data and not config; still, it is read
    // only when the data config has come too.
    data.Take("christmas2018_privilege", player.DataConfig.christmas2018Privilege);
}

// Each part of the data has a line, which says on which occasions it is read.
void ReadPlayerData(PlayerSystem& player, const SFSObject& data, Occasion now) {
    const auto isAt = [now](int32_t occasions) { return (now & occasions) != 0; };
    const auto take = [&](int32_t occasions, const char* key, auto& field) {
        if (isAt(occasions)) data.Take(key, field);
    };
    DataConfigModel& config = player.DataConfig;

    if (isAt(AtLogin | AfterLostLine)) player.mPlayerInfoDataHandler.OnPushInit(data);
    if (isAt(AtLogin)) player.UnlockDataProvider.ParsePushInit(data);
    if (isAt(AtLogin | AtMove)) ReadDataConfig(player, data);
    if (isAt(AtLogin | AtMove)) config.Switch.ParseSwitch(data);
    // ParseFrom gets the whole data and not just the part "world", so the key is tested here
    // first.
    if (isAt(AtLogin | AtMove | AfterLostLine) && data.ContainsKey("world"))
        player.WorldInfoDataProvider.ParseFrom(data);
    take(AtLogin | AtMove, "world_fire_spd", config.WorldFire2.K1);  // replaces what "world_fire2" has said
    take(AtLogin | AtMove | AfterLostLine, "pic_c", player.HeroIconCtrl);
    take(AtLogin | AfterLostLine, "talent", player.LordTalentEffectProvider);
    take(AtLogin, "planner_target", config.PlannerTarget);
    take(AtLogin | AfterLostLine, "lord", player.LordInfo);
    take(AtLogin | AfterLostLine, "mixedInfo", config.MixedInfo);
    take(AtLogin, "bind_weixin", player.Bind_Weixin);
    take(AtLogin, "first_login_weixin", player.First_Login_Weixin);
    // The player's own decorations have two ways in: the full ParseInitData at the login, if the
    // key is there, and ParseOwned after a lost line. A move to another kingdom touches neither.
    if (isAt(AtLogin) && data.ContainsKey("all_borders")) player.OwnPersonalDecoProvider.ParseInitData(data);
    if (isAt(AfterLostLine)) player.OwnPersonalDecoProvider.ParseOwned(data);
    if (isAt(AtLogin) && data.ContainsKey("pvp_protect_ratio")) player.PVPProtectRatioInfo.ParseFrom(data);
    if (SFSObject identity = data.GetSFSObject("id_identify"); identity && isAt(AtLogin))
        player.CertificationController.ParsePushInit(identity);
    if (isAt(AtLogin | AfterLostLine)) player.LordIndividuationCtrl.ParseInit(data);
}

}  // namespace

// Without the data config nothing can be priced: then the next data are awaited.
bool PlayerSystem::OnInitialize(const SFSObject* loginData) {
    // Without data nothing is read or reported, and the answer is just whether an earlier call has
    // succeeded.
    if (!loginData) return IsInitialized();
    const SFSObject& data = *loginData;
    // Data for a system that already runs mean that the line was lost for a short time: only the
    // parts marked AfterLostLine are read again, and the set-up and the login report below are not
    // repeated.
    if (IsInitialized()) {
        ReadPlayerData(*this, data, AfterLostLine);
        return true;
    }
    AgentEffectProvider.OnInitialize();
    AgentQualificationCtrl.InitQualificationConfig();
    TroopsWeaponDataProvider.OnInitialize();
    ReadPlayerData(*this, data, AtLogin);
    // Follows the reading, so that the report uses PlayerInfo as the new data have left it. Only
    // the presence of "first_login" counts, not its value.
    ReportLogin(PlayerInfo, data.ContainsKey("first_login"));
    return static_cast<bool>(data.GetSFSObject("dataConfig"));
}

void PlayerSystem::UpadteCriticalData(const SFSObject* data) {
    // Reads just the lines marked AtMove: the data config, the switches, the world,
    // "world_fire_spd" and "pic_c". What belongs to the player himself, such as "lord" or
    // "talent", stays as it was. Null changes nothing.
    if (data) ReadPlayerData(*this, *data, AtMove);
}

// The login's part for items also has the first data of many features.
void PlayerSystem::ParseInitItems(const SFSObject& data) {
    // Works on the same Switch object that ReadPlayerData fills through ParseSwitch, but only on
    // its ItemSwitch.
    if (SFSObject switches = data.GetSFSObject("item_switch"))
        DataConfig.Switch.ItemSwitch.ParseFromInitItems(switches);
    data.Take("profession", AgentEffectProvider)
        .Take("create_alliance", DataConfig.Switch.CreateAllianceCfgModel)
        .Take("big_smash_login_data", BigSmashDataProvider)
        .Take("battle_royal", SinglePVPDataProvider)
        .Take("battle_league", BattleLeagueDataProvider)
        .Take("intelligent_info", DataConfig.Switch.BigBookModel)
        .Take("ga_unlock_main_lv", AssistantCtrl.MainCityLevel)
        .Take("auth_unlock_main_lv", ResPedLarVerifyCtrl.UnLock_Level)
        .Take("glacier", GlacierAccountUrlModel)
        .Take("birthday_info", BirthDayModel)
        .Take("global_chat", DataConfig.ChatCrossModel);
    // These features take their part through a method of their own, so each part is tested first:
    // a feature whose part is missing isn't called and keeps what it has.
    if (SFSObject war = data.GetSFSObject("national_war")) NationWarDataProvider.ParsePushInit(war);
    if (SFSObject toys = data.GetSFSObject("toy_soldier_hq")) ToySoldierDataProvider.ParsePushInit(toys);
    if (SFSObject gems = data.GetSFSObject("pr_gem")) AgentEffectProvider.AgentGemControl.UpdateGemEffects(gems);
    if (SFSObject earned = data.GetSFSObject("pr_qa")) AgentQualificationCtrl.ParsePushInit(earned);
    if (SFSArray designs = data.GetSFSArray("troop_design_equip")) TroopsWeaponDataProvider.ParseFrom(designs);
    if (SFSObject friends = data.GetSFSObject("friend")) FriendCtrl.ParseInitData(friends);
    if (SFSObject lottery = data.GetSFSObject("item_lottery")) RecruitCtrl.ParsePushInit(lottery);
    data.TakeFlag("game_assistant", AssistantCtrl.MasterSwitch);
    data.TakeFlag("pay_game_assistant", AssistantCtrl.PaidSwitch);
    // The hero system may be absent; its switch is then left unread, while the rest goes on.
    if (Ptr<HeroSystem> heroes = Manager().Hero())
        data.TakeFlag("hero_evaluation_switch", heroes->HeroEvaluateMgr.EvaluateSwitch);

    const std::string birthday = data.EnsureGetUtfString("birthday_date");
    // The text is month, then day: "5|17" gives Birthday_Month 5 and Birthday_Day 17. Text that
    // doesn't split into exactly two parts leaves both fields as they are.
    if (const auto date = Split(birthday, '|'); date.size() == 2) {
        Birthday_Month = NumberOrZero(date[0]);
        Birthday_Day = NumberOrZero(date[1]);
    }
    if (SFSObject unsold = data.GetSFSObject("item_pressure")) {
        // Nothing here sets it back to false. The lists below live in GoodsConfig, outside this
        // object, which is why the constructor of PlayerSystem empties them.
        DataConfig.PayPressureItemSwitch = true;  // the bag's window loses its store
        GoodsConfig::SetItemPressure(ParseNumbers(unsold.EnsureGetUtfString("g_a")),
                                     ParseNumbers(unsold.EnsureGetUtfString("g_i")));
    }
}

// Unlock levels, and switches that the earlier parts of the login didn't tell.
void PlayerSystem::ParseSomeOtherInfo2(const SFSObject& data) {
    // Takes no occasion into account, unlike ReadPlayerData: whatever calls this has each of the
    // four parsers run over the whole data.
    UnlockDataProvider.ParseOnInitExt(data);
    DataConfig.Switch.ParseSwitch(data);
    DataConfig.IAPIntergrationModel.ParseFrom(data);
    DataConfig.AllianceArenaModel.ParseFrom(data);
}

// Calls ParseSwitches, which is another method than the ParseSwitch used above; the two names
// differ by one letter.
void PlayerSystem::ParseTestSwitches(const SFSObject& data) { DataConfig.Switch.ParseSwitches(data); }

void PlayerSystem::OnAddPushCommandHandler() {
    // Being read in the first data doesn't make a feature hear pushes: one that needs them must
    // have its line here as well. MasterApprenticeCtrl is the reverse case, with pushes but no
    // part in the data read above; it asks for its list in OnAllSystemsInitialized.
    mPlayerInfoDataHandler.AddPushCommandHandler();
    OwnPersonalDecoProvider.AddPushCommandHandler();
    SinglePVPDataProvider.AddPushCommandHandler();
    ToySoldierDataProvider.AddPushCommandHandler();
    NationWarDataProvider.AddPushCommandHandler();
    FriendCtrl.AddPushCommandHandler();
    ResPedLarVerifyCtrl.AddPushCommandHandler();
    MasterApprenticeCtrl.AddPushCommandHandler();
    LordIndividuationCtrl.AddPushCommandHandler();
    AssistantCtrl.AddPushCommandHandler();
}

// A quick relogin comes here again.
void PlayerSystem::OnAllSystemsInitialized() {
    // Since this can run more than once for the same PlayerSystem, a step added here must bear
    // being repeated.
    LevelUpCtrl.StartGameLevelCheck();
    BattleOfficer.UpdateEffects();
    PlayerPropertyUpdateCtrl.AllSystemsInitialized();
    mPlayerInfoDataHandler.WatchGold();
    GlacierAccountUrlModel.HandleBindData();
    MasterApprenticeCtrl.GetRequestList(nullptr);
}

// Stops the tick before other systems go, so that it doesn't run on while they are being
// dismissed.
void PlayerSystem::OnAboutToDismissNonPermanentSystems() { PlayerPropertyUpdateCtrl.StopTick(); }
