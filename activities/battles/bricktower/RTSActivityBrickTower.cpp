/*
 * Turns the server's replies into the tower's panel and pass models, and a pass model into a
 * battle. CmdPanelData fills the shared PanelModel and announces it through PanelChanged, while
 * CmdPassData hands a new model to whoever asked. That model goes to PrepareBattle when a pass is
 * shown, and to StartBattle when it is fought. The enemies belong to the zone's container and not
 * to the event, so the last pass prepared is the one that counts.
 */
#include "activities/battles/bricktower/RTSActivityBrickTower.h"

#include "activities/battles/bricktower/RTSActivityBrickTowerView.h"
#include "activities/framework/views/FragmentActivityViewBase.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/result/BattleStars.h"
#include "battle/modes/RTSEnemyBattleContainer.h"
#include "city/buildings/BuildingSystem.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"

namespace BrickTower {

// No view is named here, since ShowInActivityFrame makes it.
ACTIVITY_MAKER(RTSActivityBrickTower)

void RTSActivityBrickTowerActInfo::ParseFrom(const SFSObject& data) {
    SkinActivityInfoV2::ParseFrom(data);
    data.Take("main_level", main_level);
}

// The panel is read anew into the same object, so the old stars are cleared first; otherwise
// passes missing from the new reply would stay. A pass with "st" 2 has two stars, 0 is open but
// not won, and -1 is Locked.
void BrickTowerPanelModel::ParseFrom(const SFSObject& data) {
    data.Read("a_t", TotalTime);
    Stars.Clear();
    for (const SFSObject& pass : data.GetSFSArray("ls").Objects())
        Stars.Set(pass.EnsureGetUtfString("id"), pass.EnsureGetInt("st"));
}

// Enemies and rewards are appended and not cleared, so this needs a fresh model each time; reading
// twice into one would double the heroes.
void BrickTowerPassModel::ParseFrom(const SFSObject& data) {
    data.Read("rts_id", RTSId).Read("pass_time", ConsumeTime).Read("l_n", TroopsAlive);
    data.Read("s", Strategy).Read("e", StrategyValue).Read("a", Attack).Read("h", Hp);
    data.Read("des", StrategyDesc).Read("time", PassTime).Read("st", Star);
    for (const SFSObject& enemy : data.GetSFSArray("heros").Objects())
        NPCs.push_back(RTSEnemyBattleContainer::ParseHero(enemy));
    for (const SFSValue& star : data.GetSFSArray("rwd"))
        if (star.Is<SFSArray>()) StarRewards.push_back(RewardItemFactory::Parse2RewardList(star.As<SFSArray>()));
}

// ---- the event ----

bool RTSActivityBrickTower::CanShow() {
    // Both ends count, in seconds: at EndTime itself the event is still shown, one second later it
    // isn't. With a main_level of 10, a base of level 9 doesn't see it.
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    return Info.StartTime <= now && now <= Info.EndTime && BaseLevel() >= Info.main_level;
}

Ref<UIItem> RTSActivityBrickTower::ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) {
    SetActivityTitle(container, Lang::GetString(Info.Name));
    return container.AddSubitemToNode<RTSActivityBrickTowerView>(parent);
}

void RTSActivityBrickTower::CmdPanelData() {
    const auto onPanel = [this](const SFSObject& reply) {
        // The model must be complete before the signal, because the page reads PanelModel when it
        // is told of the change.
        PanelModel.ParseFrom(reply);
        PanelChanged.OnNext();
    };
    Request("rts.new.year.tower.panel.info").Loading().Send({this, onPanel});
}

void RTSActivityBrickTower::CmdPassData(const std::string& pass, Callback<Ref<BrickTowerPassModel>> onDone) {
    // The id and the callback are copied, as the reply comes after this method has returned. The
    // id is the one that was asked for and isn't taken from the reply.
    const auto onPass = [pass, onDone](const SFSObject& reply) {
        const auto model = Make<BrickTowerPassModel>();
        model->Pass = pass;
        model->ParseFrom(reply);
        onDone(model);
    };
    Request("rts.new.year.tower.level.detail").PutUtfString("id", pass).LeadsOn().Send({this, onPass});
}

void RTSActivityBrickTower::PrepareBattle(const BrickTowerPassModel& pass) {
    const Ptr<RTSEnemyBattleContainer> enemies = RTSEnemyBattleContainer::OfZone();
    if (!enemies) return;
    // Runs whenever a pass is shown and again before its fight, so the last pass's strategy has to
    // go before this one's is added.
    enemies->ClearStrategy();
    enemies->AddStrategy(pass.Strategy, pass.StrategyValue);
    enemies->SetAttackAndHpBuff(pass.Attack, pass.Hp);
    enemies->GenerateBattleEnemyes(pass.NPCs);
    BattleStarContainer& stars = *RTSBattleLayer::Find()->BattleMapArrangement->BattleStar;
    stars.RegistorConditionValue(BattleStarEventType::ConsumeTime, static_cast<float>(pass.ConsumeTime));
    stars.RegistorConditionValue(BattleStarEventType::SelfTroopsAlive, static_cast<float>(pass.TroopsAlive));
}

void RTSActivityBrickTower::StartBattle(const BrickTowerPassModel& pass) {
    // The battle's id comes as text, such as "120", and must be a number. It is checked before
    // PrepareBattle, so a bad id leaves the enemies as they were and starts nothing.
    const std::optional<int32_t> level = ParseNumber<int32_t>(pass.RTSId);
    const Ptr<RTSEnemyBattleContainer> enemies = RTSEnemyBattleContainer::OfZone();
    if (!level || !enemies) return;
    PrepareBattle(pass);  // another fight may have begun since it was shown
    enemies->StartEnemyBattle(*level, /*gameLevelPos=*/0, EnumRTSGameType::RTS_Enemy_Battle);
}

}  // namespace BrickTower
