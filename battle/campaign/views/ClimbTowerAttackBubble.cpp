// The bubble of a level that he can fight.
#include "battle/campaign/views/ClimbTowerBubbles.h"

#include "app/audio/AudioSystem.h"
#include "battle/campaign/ClimbTowerBubbleFactory.h"
#include "battle/campaign/GameLevelContainers.h"
#include "battle/campaign/RTSResGameLevelsContainer.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/views/RTSSweepDialog.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/modes/ZoneModes.h"
#include "battle/views/RTSTroopsView.h"
#include "city/buildings/BuildingSystem.h"
#include "player/config/UnlockDataProvider.h"
#include "player/models/PlayerModel.h"
#include "scene/camera/CameraLayer.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

using Game = EnumRTSGameType;
using Mode = EnumRTSClimbAttack_Type;

namespace {

// Levels that are won only once aren't meant: their Pos is their Id, which is above 100.
bool IsAtEdgeOfMap(const ClimbTowerAttackBubble::Target& target) {
    switch (target.Type) {
        case Game::RTS_RES_LEVEL: return target.Pos == 6 || target.Pos == 7;
        case Game::RTS_CLIMBTOWER: return target.Pos == 43 || target.Pos == 44;
        default: return false;
    }
}

}  // namespace

void ClimbTowerAttackBubble::Open(RTSZoneLayer& zone, Ptr<Node> follow, const Target& target) {
    // If the factory gives no bubble, nothing opens. Launch comes after it because it writes to
    // the controls that OnBind has filled.
    if (Ref<ClimbTowerAttackBubble> bubble = ClimbTowerBubbleFactory::AcquireBubble<ClimbTowerAttackBubble>(
            zone, follow, {}, EnumHudHolderBehavior::ScaleWithGameCameraScale))
        bubble->Launch(target);
}

void ClimbTowerAttackBubble::OnBind(Binder& node) {
    BindBody(node, "Root/mAttackNode", "Root/mSprAttack");
    // Saves repeating the common path: "mBtnTitleLabel" is looked up as
    // "Root/mAttackNode/mBtnTitleLabel".
    const auto bindPart = [&node](const char* path, auto& field) { node(Format("Root/mAttackNode/{0}", path), field); };
    bindPart("mNodeJointPoint", mPointsPart);
    bindPart("mNodeJointPoint/mlblJointPoint", mPoints);
    bindPart("mBtnTitleLabel", mFirstTitle);
    bindPart("m_stackPanel1", mFirstRewards);
    bindPart("mBtnTitleLabel2", mSecondTitle);
    bindPart("m_stackPanel2", mSecondRewards);
    bindPart("mNodeFirstWin", mFirstWinPart);
    bindPart("mNodeFirstWin/mlblFirstWin", mFirstWin);
    node("Root/mAttackNode/BtnLayout/mAttackBtn", mAttackButton, &ClimbTowerAttackBubble::OnAttack);
    node("Root/mAttackNode/BtnLayout/mScoutBtn", mScoutButton, &ClimbTowerAttackBubble::OnScout);
    node("Root/mAttackNode/BtnLayout/mSweepBtn", mSweepButton, &ClimbTowerAttackBubble::OnSweep);
}

// Remembers the camera's position for the return to the map.
void ClimbTowerAttackBubble::OnInitializeComponent() {
    Systems().Audio()->PlayUIAudio("rts_popup_show");
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    Ptr<CameraLayer> cameras = zone ? zone->SceneContext.Layer<CameraLayer>() : nullptr;
    // Without a zone or a current camera the position remembered before stays.
    if (cameras != nullptr && cameras->CurrentCamera())
        zone->Provider->CameraLastPos = cameras->CurrentCamera()->GetLookatPosition();
}

void ClimbTowerAttackBubble::OnDestroy() {
    Systems().Audio()->PlayUIAudio("rts_popup_close");
    ClimbTowerBubble::OnDestroy();
}

Ptr<RTSResGameLevelData> ClimbTowerAttackBubble::ResLevel() const {
    // Looked up anew at each call rather than kept, so that a tap sees the level as it is then.
    // Null if there is no zone or the level isn't known.
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    return zone ? zone->ResGameLevelsContainer->GetResLevelData(mTarget.Pos) : nullptr;
}

void ClimbTowerAttackBubble::Launch(const Target& target) {
    // Set before anything else, since the methods called below read the target from here.
    mTarget = target;
    AutoAdjust();
    // These are the usual captions; ShowResLevel replaces some of them, so they have to be written
    // before the switch.
    mAttackButton->SetButtonText(Lang::GetString(Lang::Attack));
    mScoutButton->SetButtonText(Lang::GetString(Lang::Scouting));
    mSweepButton->SetButtonText(Lang::GetString("rts_sweep_desc"));
    // Both extra parts start hidden, and the case that needs one turns it on: ShowLevel the first
    // win, ShowJointAttack the points.
    mFirstWinPart->SetActive(false);
    mPointsPart->SetActive(false);
    switch (target.Type) {
        case Game::RTS_WORLD_BOSS_ATTACK:
            // The world boss can't be swept, so just attacking and scouting are left.
            mSweepButton->SetActive(false);
            // "Lucky rewards"
            ShowRewards(Lang::GetString(163209), RTSZoneLayer::Find()->ActivityBossContainer->LuckRewards);
            break;
        case Game::RTS_JOINT_ATTACK: ShowJointAttack(); break;
        case Game::RTS_RES_LEVEL:
            if (Ptr<RTSResGameLevelData> level = ResLevel()) ShowResLevel(*level);
            break;
        default: ShowLevel();
    }
    // There, only this position has enough room.
    if (IsAtEdgeOfMap(target)) ManualAdjust(EnumHorizontalAdjust::Right, EnumVerticalAdjust::Up);
}

void ClimbTowerAttackBubble::ShowLevel() {
    RTSZoneLayer& zone = *RTSZoneLayer::Find();
    mFirstWinPart->SetActive(zone.Provider->FirstWinFlag.Value());
    mFirstWin->SetText(Lang::GetString("firstWinDesc"));
    mSweepButton->SetActive(Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::RTSSD));
    Ref<IRTSGameLevelData> level;
    zone.GameLevelsContainer->TryGetGameLevelDataById(mTarget.Id, level);
    // Null for a level that isn't found or isn't dynamic. The second list is then empty, and
    // ShowRewards hides its title although one is passed.
    Ptr<RTSDynamicGameLevelData> dynamic = Cast<RTSDynamicGameLevelData>(level);
    // "Rewards"
    ShowRewards(Lang::GetString(107501), zone.GameLevelsContainer->RewardsOf(mTarget.Id),
                Lang::GetString("rts_rewards_get_desc"),
                dynamic ? dynamic->ProbabilityRewardsInfo : ItemPresenterInfoList());
}

void ClimbTowerAttackBubble::ManualAdjust(EnumHorizontalAdjust horizontal, EnumVerticalAdjust vertical) {
    constexpr float offset = 140;
    // Left gives an offset of 140 and Right one of -140, so the call for the map's edge, Right and
    // Up, becomes Adjust(false, -140).
    Adjust(vertical == EnumVerticalAdjust::Down, horizontal == EnumHorizontalAdjust::Left ? offset : -offset);
}

// A long first line goes on in the second, if that is free.
void ClimbTowerAttackBubble::ShowRewards(const std::string& title, const ItemPresenterInfoList& first,
                                         const std::string& secondTitle, const ItemPresenterInfoList& second) {
    // Six rewards without a second list are shown as 4 and 2; ten as 4 and 4, and the last two are
    // left out. With a second list, the first shows no more than its first 4.
    constexpr size_t inLine = 4;
    constexpr float cardSize = 84;
    // The minimum keeps the split inside the list when there are fewer than 4 rewards; with 3 the
    // first line takes them all and nothing goes on.
    const auto split = first.begin() + static_cast<ptrdiff_t>(std::min(first.size(), inLine));
    const bool isSecondFree = second.empty();
    ItemPresenterInfoList secondLine = isSecondFree ? ItemPresenterInfoList(split, first.end()) : second;
    if (secondLine.size() > inLine) secondLine.resize(inLine);
    mFirstTitle->SetText(title);
    mSecondTitle->SetText(secondTitle);
    // When the second line merely continues the first, a title of its own would be misleading, so
    // it is hidden.
    mSecondTitle->SetActive(!isSecondFree && !secondTitle.empty());
    mFirstRewards->SetRewards({first.begin(), split}, cardSize);
    mSecondRewards->SetRewards(secondLine, cardSize);
    FlashHeroes(*mFirstRewards, first);
    FlashHeroes(*mSecondRewards, secondLine);
    // A line without cards is switched off as a whole.
    mFirstRewards->Root()->SetActive(!first.empty());
    mSecondRewards->Root()->SetActive(!secondLine.empty());
}

void ClimbTowerAttackBubble::ShowResLevel(const RTSResGameLevelData& level) {
    const bool isMine = level.Status == EnumResLevelType::MINE;
    // On his own level there is nobody to fight or replace, so just the middle button stays, with
    // a caption that fits looking at his own troops.
    mAttackButton->SetActive(!isMine);
    mSweepButton->SetActive(!isMine);
    if (isMine) mScoutButton->SetButtonText(Lang::GetString("reslevel_owner_btn_name"));  // "Defences"
    mSweepButton->SetButtonText(Lang::GetString("reslevel_owner_change_btn_name"));       // "Other foe"
    // The button stays visible but can't be pressed while the level doesn't allow another foe.
    mSweepButton->SetInteractable(level.IsRefresh);
    // "It pays", "In store now": what he gets at once if he takes it
    ShowRewards(Lang::GetString("reslevel_res_num"), level.GameLevelData->RewardsInfo,
                Lang::GetString("reslevel_res_num2"), isMine ? ItemPresenterInfoList() : level.CurRewards);
}

void ClimbTowerAttackBubble::ShowJointAttack() {
    // Without an alliance the buttons are just grey, not disabled: a tap still arrives, and Begin
    // or OnSweep answers it with the reason. With an alliance the same call takes the grey away.
    for (const Ref<StyledButton>& button : {mAttackButton, mScoutButton, mSweepButton})
        ImageExtension::SetGrayForUI(button->BG(), !Me().IsInAlliance());
    Ptr<StrikeBackLevelData> level = StrikeBacks()->GetGameLevelData(mTarget.Pos);
    // The points stay hidden in this case, as Launch has left them.
    if (!level) return;
    const RTSDynamicGameLevelData& data = *level->GameLevelData;
    mPointsPart->SetActive(data.WinPoint > 0);
    // "Rewards"; the sign of points follows
    mPoints->SetText(Format("{0} +{1}", Lang::GetString(107501), data.WinPoint));
    ShowRewards("", data.RewardsInfo);
    // The line of points already carries the word for rewards, so the usual title, which is empty
    // here, is switched off.
    mFirstTitle->SetActive(false);
}

void ClimbTowerAttackBubble::Begin(Mode type) {
    // Attacking and scouting both pass through here, so this one check covers the two for the
    // joint attack.
    if (mTarget.Type == Game::RTS_JOINT_ATTACK && !Me().IsInAlliance()) return ToastOf("RTSJoint_NoAlliance_Tips");
    RTSZoneLayer::Find()->StartAttack(type, mTarget.Id, mTarget.Pos, mTarget.Type);
}

void ClimbTowerAttackBubble::OnAttack() {
    // The boss doesn't go through StartAttack: its troops are chosen in a view of its own, and
    // scouting it is a command of its container.
    if (mTarget.Type == Game::RTS_WORLD_BOSS_ATTACK)
        BeginBoss(Mode::Attack);
    else
        Begin(Mode::Attack);
}

// Scouts the world boss, or chooses the troops against it.
void ClimbTowerAttackBubble::BeginBoss(Mode type) {
    const Ref<RTSActivityBossContainer> boss = RTSZoneLayer::Find()->ActivityBossContainer;
    BattleMapArrangement& battle = *RTSBattleLayer::Find()->BattleMapArrangement;
    battle.PreparationData->GameType = mTarget.Type;
    // Ends here if the battle's assets aren't ready; the call is asked to tell him so itself.
    if (!battle.EnsureRtsAsset("", /*showAlertView=*/true)) return;
    if (boss->Hp < 1) return ToastOf("challenge_rtslife_lack");
    // Scouting sends its command at once, while attacking just opens the choice of troops, and
    // nothing is sent from here.
    if (type == Mode::Scout)
        boss->SendBossAttackCmd(std::to_string(mTarget.Id), type);
    else
        RTSTroopsView::OpenForWorldBoss();
}

void ClimbTowerAttackBubble::OnScout() {
    if (mTarget.Type == Game::RTS_WORLD_BOSS_ATTACK) return BeginBoss(Mode::Scout);
    // For a resource level the mode depends on the level's data, since the same button shows his
    // own defences there. If the level isn't found, it falls back to plain scouting.
    Ptr<RTSResGameLevelData> level = mTarget.Type == Game::RTS_RES_LEVEL ? ResLevel() : nullptr;
    Begin(level ? ModeToSeeDefences(*level) : Mode::Scout);
}

void ClimbTowerAttackBubble::OnSweep() {
    constexpr int32_t neededLevel = 8;  // besides the level of RTSSD, below which the button is hidden
    // For a resource level this button is captioned as a change of foe, so it does that and never
    // reaches the sweep dialog.
    if (mTarget.Type == Game::RTS_RES_LEVEL) return ReplaceFoe(ResLevel());
    if (mTarget.Type == Game::RTS_JOINT_ATTACK && !Me().IsInAlliance()) return ToastOf("RTSJoint_NoAlliance_Tips");
    // At base level 7 the message names level 8 as needed; from 8 on the dialog opens. The other
    // types aren't held to this level.
    if (mTarget.Type == Game::RTS_CLIMBTOWER && BaseLevel() < neededLevel)
        return ToastOf("castle_level_unlock_text", neededLevel);
    RTSSweepDialog::Open(mTarget);
    // Reached only once the dialog has been opened; after a refusal above, the bubble stays for
    // another choice.
    CloseSelf();
}
