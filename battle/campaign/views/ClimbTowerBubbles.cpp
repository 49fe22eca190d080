#include "battle/campaign/views/ClimbTowerBubbles.h"

#include "app/audio/AudioSystem.h"
#include "battle/campaign/ClimbTowerBubbleFactory.h"
#include "battle/campaign/ClimbTowerRooms.h"
#include "battle/campaign/GameLevelContainers.h"
#include "battle/campaign/RTSResGameLevelsContainer.h"
#include "battle/campaign/ZoneMessages.h"
#include "battle/campaign/map/ZoneEventEntities.h"
#include "battle/campaign/views/RTSSweepDialog.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/modes/ZoneModes.h"
#include "battle/views/RTSTroopsView.h"
#include "city/buildings/BuildingSystem.h"
#include "config/types/ResourceType.h"
#include "engine/reactive/MessageBroker.h"
#include "engine/time/Timer.h"
#include "player/PlayerSystem.h"
#include "player/config/UnlockDataProvider.h"
#include "player/models/GoldConvertions.h"
#include "player/models/PlayerModel.h"
#include "scene/camera/CameraLayer.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ConfirmDialog.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"

using Game = EnumRTSGameType;
using Mode = EnumRTSClimbAttack_Type;

namespace {

void PlayUISound(const char* name) { Systems().Audio()->PlayUIAudio(name); }

// He arranges the defences of his own level, and scouts those of others.
Mode ModeToSeeDefences(const RTSResGameLevelData& level) {
    return level.Status == EnumResLevelType::MINE ? Mode::Manage : Mode::Scout;
}

// Levels that are won only once aren't meant: their Pos is their Id, which is above 100.
bool IsAtEdgeOfMap(const ClimbTowerAttackBubble::Target& target) {
    switch (target.Type) {
        case Game::RTS_RES_LEVEL: return target.Pos == 6 || target.Pos == 7;
        case Game::RTS_CLIMBTOWER: return target.Pos == 43 || target.Pos == 44;
        default: return false;
    }
}

}  // namespace

void FlashHeroes(const RewardCardRow& row, const ItemPresenterInfoList& rewards) {
    using enum EnumItemPresenterCategory;
    for (size_t i = 0; i < std::min(rewards.size(), row.Cards().size()); ++i)
        if (rewards[i]->Category == Hero || rewards[i]->Category == HeroPiece)
            row.Cards()[i]->Presenter()->PlayFlashEffect();
}

// ---- what they share ----

void ClimbTowerBubble::BindBody(Binder& node, std::string_view body, std::string_view arrow) {
    node("Root", mRoot)(body, mBody)(arrow, mArrow);
}

// Hidden until it has been placed for the first time.
void ClimbTowerBubble::AutoAdjust() {
    constexpr double secondsBetween = 0.1;
    mRoot->SetActive(false);
    mTicker = Timer::Every(secondsBetween, {this, [this] {
                                                if (Ptr<Node> holder = Root()->Parent())
                                                    Place(holder->AnchoredPosition().y <= 0, ShiftIntoScreen(*holder));
                                            }});
}

// How far the bubble moves aside, so that all of it is on the screen.
float ClimbTowerBubble::ShiftIntoScreen(Node& holder) const {
    constexpr float margin = 8;
    const float scale = holder.LocalScale().x * Root()->LocalScale().x;
    if (!holder.Parent() || scale <= 0) return 0;
    const float maxShift = (holder.Parent()->Size().x - mBody->Size().x * scale) / 2 - margin;
    const float x = holder.AnchoredPosition().x;
    return maxShift <= 0 ? 0 : (std::clamp(x, -maxShift, maxShift) - x) / scale;
}

void ClimbTowerBubble::Adjust(bool isAbove, float x) {
    mTicker.Dispose();
    Place(isAbove, x);
}

// Its arrow points down at the place's sign, or up at the plate below it.
void ClimbTowerBubble::Place(bool isAbove, float x) {
    constexpr float edgeAbove = 74, edgeBelow = -136, upsideDown = 180;
    const float edge = isAbove ? edgeAbove : edgeBelow;
    mBody->SetPivot({0.5f, isAbove ? 0.0f : 1.0f});
    mBody->SetAnchoredPosition({x, edge});
    mArrow->SetAnchoredPosition({0, edge});
    mArrow->SetLocalRotation(Quaternion::Euler({0, 0, isAbove ? 0 : upsideDown}));
    mRoot->SetActive(true);
}

void ClimbTowerBubble::CloseSelf() {
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    if (zone && zone->SingleBubble == static_cast<UIItem*>(this))
        zone->CloseBubble();
    else
        Close();
}

void ClimbTowerBubble::ReplaceFoe(Ptr<RTSResGameLevelData> level) {
    if (!level || level->Status != EnumResLevelType::OTHER) return;
    RTSZoneLayer::Find()->ResGameLevelsContainer->SendResLevelRefresh(level->GameLevelData->Pos, level->ResType);
    CloseSelf();
}

// ---- an attack ----

void ClimbTowerAttackBubble::Open(RTSZoneLayer& zone, Ptr<Node> follow, const Target& target) {
    if (Ref<ClimbTowerAttackBubble> bubble = ClimbTowerBubbleFactory::AcquireBubble<ClimbTowerAttackBubble>(
            zone, follow, {}, EnumHudHolderBehavior::ScaleWithGameCameraScale))
        bubble->Launch(target);
}

void ClimbTowerAttackBubble::OnBind(Binder& node) {
    BindBody(node, "Root/mAttackNode", "Root/mSprAttack");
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
    PlayUISound("rts_popup_show");
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    Ptr<CameraLayer> cameras = zone ? zone->SceneContext.Layer<CameraLayer>() : nullptr;
    if (cameras != nullptr && cameras->CurrentCamera())
        zone->Provider->CameraLastPos = cameras->CurrentCamera()->GetLookatPosition();
}

void ClimbTowerAttackBubble::OnDestroy() {
    PlayUISound("rts_popup_close");
    ClimbTowerBubble::OnDestroy();
}

Ptr<RTSResGameLevelData> ClimbTowerAttackBubble::ResLevel() const {
    Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find();
    return zone ? zone->ResGameLevelsContainer->GetResLevelData(mTarget.Pos) : nullptr;
}

void ClimbTowerAttackBubble::Launch(const Target& target) {
    mTarget = target;
    AutoAdjust();
    mAttackButton->SetButtonText(Lang::GetString(Lang::Attack));
    mScoutButton->SetButtonText(Lang::GetString(Lang::Scouting));
    mSweepButton->SetButtonText(Lang::GetString("rts_sweep_desc"));
    mFirstWinPart->SetActive(false);
    mPointsPart->SetActive(false);
    switch (target.Type) {
        case Game::RTS_WORLD_BOSS_ATTACK:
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
    Ptr<RTSDynamicGameLevelData> dynamic = Cast<RTSDynamicGameLevelData>(level);
    // "Rewards"
    ShowRewards(Lang::GetString(107501), zone.GameLevelsContainer->RewardsOf(mTarget.Id),
                Lang::GetString("rts_rewards_get_desc"),
                dynamic ? dynamic->ProbabilityRewardsInfo : ItemPresenterInfoList());
}

void ClimbTowerAttackBubble::ManualAdjust(EnumHorizontalAdjust horizontal, EnumVerticalAdjust vertical) {
    constexpr float offset = 140;
    Adjust(vertical == EnumVerticalAdjust::Down, horizontal == EnumHorizontalAdjust::Left ? offset : -offset);
}

// A long first line goes on in the second, if that is free.
void ClimbTowerAttackBubble::ShowRewards(const std::string& title, const ItemPresenterInfoList& first,
                                         const std::string& secondTitle, const ItemPresenterInfoList& second) {
    constexpr size_t inLine = 4;
    constexpr float cardSize = 84;
    const auto split = first.begin() + static_cast<ptrdiff_t>(std::min(first.size(), inLine));
    const bool isSecondFree = second.empty();
    ItemPresenterInfoList secondLine = isSecondFree ? ItemPresenterInfoList(split, first.end()) : second;
    if (secondLine.size() > inLine) secondLine.resize(inLine);
    mFirstTitle->SetText(title);
    mSecondTitle->SetText(secondTitle);
    mSecondTitle->SetActive(!isSecondFree && !secondTitle.empty());
    mFirstRewards->SetRewards({first.begin(), split}, cardSize);
    mSecondRewards->SetRewards(secondLine, cardSize);
    FlashHeroes(*mFirstRewards, first);
    FlashHeroes(*mSecondRewards, secondLine);
    mFirstRewards->Root()->SetActive(!first.empty());
    mSecondRewards->Root()->SetActive(!secondLine.empty());
}

void ClimbTowerAttackBubble::ShowResLevel(const RTSResGameLevelData& level) {
    const bool isMine = level.Status == EnumResLevelType::MINE;
    mAttackButton->SetActive(!isMine);
    mSweepButton->SetActive(!isMine);
    if (isMine) mScoutButton->SetButtonText(Lang::GetString("reslevel_owner_btn_name"));  // "Defences"
    mSweepButton->SetButtonText(Lang::GetString("reslevel_owner_change_btn_name"));       // "Other foe"
    mSweepButton->SetInteractable(level.IsRefresh);
    // "It pays", "In store now": what he gets at once if he takes it
    ShowRewards(Lang::GetString("reslevel_res_num"), level.GameLevelData->RewardsInfo,
                Lang::GetString("reslevel_res_num2"), isMine ? ItemPresenterInfoList() : level.CurRewards);
}

void ClimbTowerAttackBubble::ShowJointAttack() {
    for (const Ref<StyledButton>& button : {mAttackButton, mScoutButton, mSweepButton})
        ImageExtension::SetGrayForUI(button->BG(), !Me().IsInAlliance());
    Ptr<StrikeBackLevelData> level = StrikeBacks()->GetGameLevelData(mTarget.Pos);
    if (!level) return;
    const RTSDynamicGameLevelData& data = *level->GameLevelData;
    mPointsPart->SetActive(data.WinPoint > 0);
    // "Rewards"; the sign of points follows
    mPoints->SetText(Format("{0} +{1}", Lang::GetString(107501), data.WinPoint));
    ShowRewards("", data.RewardsInfo);
    mFirstTitle->SetActive(false);
}

void ClimbTowerAttackBubble::Begin(Mode type) {
    if (mTarget.Type == Game::RTS_JOINT_ATTACK && !Me().IsInAlliance()) return ToastOf("RTSJoint_NoAlliance_Tips");
    RTSZoneLayer::Find()->StartAttack(type, mTarget.Id, mTarget.Pos, mTarget.Type);
}

void ClimbTowerAttackBubble::OnAttack() {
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
    if (!battle.EnsureRtsAsset("", /*showAlertView=*/true)) return;
    if (boss->Hp < 1) return ToastOf("challenge_rtslife_lack");
    if (type == Mode::Scout)
        boss->SendBossAttackCmd(std::to_string(mTarget.Id), type);
    else
        RTSTroopsView::OpenForWorldBoss();
}

void ClimbTowerAttackBubble::OnScout() {
    if (mTarget.Type == Game::RTS_WORLD_BOSS_ATTACK) return BeginBoss(Mode::Scout);
    Ptr<RTSResGameLevelData> level = mTarget.Type == Game::RTS_RES_LEVEL ? ResLevel() : nullptr;
    Begin(level ? ModeToSeeDefences(*level) : Mode::Scout);
}

void ClimbTowerAttackBubble::OnSweep() {
    constexpr int32_t neededLevel = 8;  // besides the level of RTSSD, below which the button is hidden
    if (mTarget.Type == Game::RTS_RES_LEVEL) return ReplaceFoe(ResLevel());
    if (mTarget.Type == Game::RTS_JOINT_ATTACK && !Me().IsInAlliance()) return ToastOf("RTSJoint_NoAlliance_Tips");
    if (mTarget.Type == Game::RTS_CLIMBTOWER && BaseLevel() < neededLevel)
        return ToastOf("castle_level_unlock_text", neededLevel);
    RTSSweepDialog::Open(mTarget);
    CloseSelf();
}

// ---- a report ----

namespace {

// A hero who took part, with the troop's losses.
class ReportHeroNode : public UIItem {
public:
    void Binding(const RTSBattleRecordModel::Hero& hero) {
        if (hero.Info) mHero->SetContext(hero.Info);
        mLosses->SetText(std::to_string(hero.DeathTroops));
        mTroops->SetText(std::to_string(hero.AllTroops));
    }

private:
    void OnBind(Binder& node) override { node("mHero", mHero)("mAllNum", mTroops)("mDeadNum", mLosses); }
    void OnInitializeComponent() override { mHero->SetContextScaleSize({72, 72}); }

    Ref<ItemPresenter> mHero;
    Ref<StyledText> mTroops, mLosses;
};

}  // namespace

void ClimbTowerReportBubble::Open(RTSZoneLayer& zone, Ptr<Node> follow, const RTSBattleRecordModel& record) {
    if (Ref<ClimbTowerReportBubble> bubble =
            ClimbTowerBubbleFactory::AcquireBubble<ClimbTowerReportBubble>(zone, follow))
        bubble->ShowView(record);
}

void ClimbTowerReportBubble::OnBind(Binder& node) {
    BindBody(node, "Root/mReportNode", "Root/mSprReport");
    const auto bindPart = [&node](const char* path, auto& field) { node(Format("Root/mReportNode/{0}", path), field); };
    bindPart("mNameLbl", mAttackerName);
    bindPart("mResultLbl", mResult);
    bindPart("mSendTroopsLbl", mTroopsTitle);
    bindPart("mHeroNodes", mHeroes);
    bindPart("mBtnTitleLabel3", mRewardsTitle);
    bindPart("mRwdNode", mRewards);
    bindPart("mBtnTitleLabel4", mStoreTitle);
    bindPart("mCurRwdNode", mStoredRewards);
    node("Root/mReportNode/Buttons/mAttackBtn2", mAttackButton, [this] {
        if (Ptr<RTSResGameLevelData> level = Level(); level && level->Status == EnumResLevelType::OTHER)
            Begin(Mode::Attack);
    });
    node("Root/mReportNode/Buttons/mScoutBtn2", mScoutButton, [this] {
        if (Ptr<RTSResGameLevelData> level = Level()) Begin(ModeToSeeDefences(*level));
    });
    node("Root/mReportNode/Buttons/mSweepBtn2", mSweepButton, [this] { ReplaceFoe(Level()); });
}

// Each message switches the panel with the time of the next new levels and the reward box: they are hidden meanwhile.
void ClimbTowerReportBubble::OnInitializeComponent() { MessageBroker::Publish(RTSRefreshTimeVisibleMessage()); }
void ClimbTowerReportBubble::OnDestroy() {
    MessageBroker::Publish(RTSRefreshTimeVisibleMessage());
    ClimbTowerBubble::OnDestroy();
}

Ptr<RTSResGameLevelData> ClimbTowerReportBubble::Level() const {
    return RTSZoneLayer::Find()->ResGameLevelsContainer->GetResLevelData(mPos);
}

void ClimbTowerReportBubble::Begin(Mode type) {
    const RTSDynamicGameLevelData& level = *Level()->GameLevelData;
    RTSZoneLayer::Find()->StartAttack(type, level.Id, level.Pos, Game::RTS_RES_LEVEL);
}

void ClimbTowerReportBubble::ShowView(const RTSBattleRecordModel& record) {
    constexpr size_t maxHeroes = 8;
    mPos = record.Pos;
    AutoAdjust();
    mAttackerName->SetText(AsTyped(record.AttackName));
    // "The defences fell."
    mResult->SetText(Lang::GetString(record.AttackWin ? "reslevel_defence_fail2" : "reslevel_defence_victory"));
    mTroopsTitle->SetText(Lang::GetString("reslevel_troops"));
    auto heroes = record.Heroes;
    if (heroes.size() > maxHeroes) heroes.resize(maxHeroes);
    ShowItems<ReportHeroNode>(mHeroes, heroes);
    ShowButtons(Level());
    ShowRewards(Level());
}

void ClimbTowerReportBubble::ShowButtons(Ptr<RTSResGameLevelData> level) {
    const bool isOther = level && level->Status == EnumResLevelType::OTHER;
    mAttackButton->SetButtonText(Lang::GetString(Lang::Attack));
    mAttackButton->SetActive(isOther);
    mSweepButton->SetButtonText(Lang::GetString("reslevel_owner_change_btn_name"));
    mSweepButton->SetActive(isOther);
    mSweepButton->SetInteractable(isOther && level->IsRefresh);
    mScoutButton->SetButtonText(isOther ? Lang::GetString(Lang::Scouting) : Lang::GetString("reslevel_owner_btn_name"));
    mScoutButton->SetActive(bool(level));
}

void ClimbTowerReportBubble::ShowRewards(Ptr<RTSResGameLevelData> level) {
    constexpr float cardSize = 72;
    const bool isOther = level && level->Status == EnumResLevelType::OTHER;
    const ItemPresenterInfoList stored = isOther ? level->CurRewards : ItemPresenterInfoList();
    mRewardsTitle->SetText(Lang::GetString("reslevel_res_num"));
    mRewards->SetRewards(level ? level->GameLevelData->RewardsInfo : ItemPresenterInfoList(), cardSize);
    mStoreTitle->SetText(Lang::GetString("reslevel_res_num2"));  // "In store now"
    mStoreTitle->SetActive(!stored.empty());
    mStoredRewards->SetRewards(stored, cardSize);
    mStoredRewards->Root()->SetActive(!stored.empty());
}

// ---- an area ----

void ClimbTowerUnlockPaopao::Open(RTSZoneLayer& zone, Ptr<Node> follow, int32_t areaId, int32_t food) {
    const Ref<ClimbTowerUnlockPaopao> bubble =
        ClimbTowerBubbleFactory::AcquireBubble<ClimbTowerUnlockPaopao>(zone, follow);
    if (!bubble) return;
    bubble->mAreaId = areaId;
    bubble->mUnlockCost = food;
    bubble->mCostText->SetText(std::to_string(food));
    bubble->mCostText->SetColorOverride(WarnIf(UnLockTouchViewEntity::UnlockLackFood(food) > 0));
    bubble->AutoAdjust();
}

void ClimbTowerUnlockPaopao::OnBind(Binder& node) {
    BindBody(node, "Root/Body", "Root/Arrow");
    node("Root/Body/ResCost/BtnCostLabel", mCostText);
    node("Root/Body/UnlockBtn", &ClimbTowerUnlockPaopao::OnUnlock);
}

void ClimbTowerUnlockPaopao::OnInitializeComponent() { PlayUISound("rts_popup_show"); }

// Missing food can be replaced by gold.
void ClimbTowerUnlockPaopao::OnUnlock() {
    const Ref<ClimbTowerRoomDataContainer> rooms = RTSZoneLayer::Find()->RoomContainer;
    const int64_t lack = UnLockTouchViewEntity::UnlockLackFood(mUnlockCost);
    const int32_t gold =
        lack > 0 ? Systems().Player()->ResToGoldConvertion.getResGlodByType(EnumWorldResourceType::Food, lack) : 0;
    if (gold < 1) {
        rooms->SendUnlockAreaCmd(mAreaId, 0);
    } else {
        const Ref<ConfirmDialog> dialog = OpenAlert<ConfirmDialog>();
        dialog->AddResource(EnumWorldResourceType::Food, lack);
        dialog->ShowView(
            Lang::GetString("climbtower_unlock_lack"), Lang::GetString("TradingLine_Sell6"), gold,  // "Unlock"
            {rooms, [rooms = rooms.Raw(), area = mAreaId, gold] { rooms->SendUnlockAreaCmd(area, gold); }});
    }
    CloseSelf();
}

// ---- a text ----

void ClimbTowerTipBubble::Open(RTSZoneLayer& zone, Ptr<Node> follow, const std::string& text) {
    const Ref<ClimbTowerTipBubble> bubble = ClimbTowerBubbleFactory::AcquireBubble<ClimbTowerTipBubble>(zone, follow);
    if (!bubble) return;
    bubble->mText->SetText(text);
    bubble->AutoAdjust();
}

void ClimbTowerTipBubble::OnBind(Binder& node) {
    BindBody(node, "Root/WordsBg", "Root/Arrow");
    node("Root/WordsBg/Label", mText);
}
