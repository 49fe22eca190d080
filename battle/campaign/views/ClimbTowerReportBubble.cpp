// The bubble with the result of an attack on a resource level.
#include "battle/campaign/views/ClimbTowerBubbles.h"

#include "battle/campaign/ClimbTowerBubbleFactory.h"
#include "battle/campaign/RTSResGameLevelsContainer.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/ZoneMessages.h"
#include "engine/reactive/MessageBroker.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"

using Game = EnumRTSGameType;
using Mode = EnumRTSClimbAttack_Type;

namespace {

// A hero who took part, with the troop's losses.
class ReportHeroNode : public UIItem {
public:
    void Binding(const RTSBattleRecordModel::Hero& hero) {
        // Without the hero's data the card is left as it is, but the troop numbers are still
        // shown.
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

// If the factory gives no bubble, the report is dropped.
void ClimbTowerReportBubble::Open(RTSZoneLayer& zone, Ptr<Node> follow, const RTSBattleRecordModel& record) {
    if (Ref<ClimbTowerReportBubble> bubble =
            ClimbTowerBubbleFactory::AcquireBubble<ClimbTowerReportBubble>(zone, follow))
        bubble->ShowView(record);
}

void ClimbTowerReportBubble::OnBind(Binder& node) {
    BindBody(node, "Root/mReportNode", "Root/mSprReport");
    // Puts the common prefix before each path: "mNameLbl" becomes "Root/mReportNode/mNameLbl".
    const auto bindPart = [&node](const char* path, auto& field) { node(Format("Root/mReportNode/{0}", path), field); };
    bindPart("mNameLbl", mAttackerName);
    bindPart("mResultLbl", mResult);
    bindPart("mSendTroopsLbl", mTroopsTitle);
    bindPart("mHeroNodes", mHeroes);
    bindPart("mBtnTitleLabel3", mRewardsTitle);
    bindPart("mRwdNode", mRewards);
    bindPart("mBtnTitleLabel4", mStoreTitle);
    bindPart("mCurRwdNode", mStoredRewards);
    // The level is looked up again at the tap instead of being kept from the opening, as it may
    // have gone or changed its owner meanwhile. Then the tap does nothing.
    node("Root/mReportNode/Buttons/mAttackBtn2", mAttackButton, [this] {
        if (Ptr<RTSResGameLevelData> level = Level(); level && level->Status == EnumResLevelType::OTHER)
            Begin(Mode::Attack);
    });
    // Begin needs a level that exists, so the check comes first. This works for his own level too,
    // where the mode is Manage.
    node("Root/mReportNode/Buttons/mScoutBtn2", mScoutButton, [this] {
        if (Ptr<RTSResGameLevelData> level = Level()) Begin(ModeToSeeDefences(*level));
    });
    node("Root/mReportNode/Buttons/mSweepBtn2", mSweepButton, [this] { ReplaceFoe(Level()); });
}

// Each message switches the panel with the time of the next new levels and the reward box: they are hidden meanwhile.
void ClimbTowerReportBubble::OnInitializeComponent() { MessageBroker::Publish(RTSRefreshTimeVisibleMessage()); }
// This has to match the one message sent at the start. RTSClimbUI flips a flag at each message, so
// a missing one would leave its reward box hidden after the report has closed.
void ClimbTowerReportBubble::OnDestroy() {
    MessageBroker::Publish(RTSRefreshTimeVisibleMessage());
    ClimbTowerBubble::OnDestroy();
}

// Finds the level by mPos, which ShowView has to set first. The callers expect that the result can
// be null.
Ptr<RTSResGameLevelData> ClimbTowerReportBubble::Level() const {
    return RTSZoneLayer::Find()->ResGameLevelsContainer->GetResLevelData(mPos);
}

// Reads the level without a check: callers make sure that Level() isn't null.
void ClimbTowerReportBubble::Begin(Mode type) {
    const RTSDynamicGameLevelData& level = *Level()->GameLevelData;
    RTSZoneLayer::Find()->StartAttack(type, level.Id, level.Pos, Game::RTS_RES_LEVEL);
}

void ClimbTowerReportBubble::ShowView(const RTSBattleRecordModel& record) {
    constexpr size_t maxHeroes = 8;
    // Comes before the calls of Level() below, which would otherwise look up position 0.
    mPos = record.Pos;
    // The usual 1.45 makes up for the map's two thirds and gives about 0.97; with 1 the report is
    // drawn at about 0.67.
    AutoAdjust(/*size=*/1);  // it is high
    mAttackerName->SetText(AsTyped(record.AttackName));
    // "The defences fell."
    mResult->SetText(Lang::GetString(record.AttackWin ? "reslevel_defence_fail2" : "reslevel_defence_victory"));
    mTroopsTitle->SetText(Lang::GetString("reslevel_troops"));
    // A copy, because the record is const and the list may have to be cut: of 10 heroes the first
    // 8 are shown.
    auto heroes = record.Heroes;
    if (heroes.size() > maxHeroes) heroes.resize(maxHeroes);
    ShowItems<ReportHeroNode>(mHeroes, heroes);
    ShowButtons(Level());
    ShowRewards(Level());
}

// There are three cases. Another player's level has all three buttons, a level with a different
// status has just the middle one with the owner's text, and without a level there are none.
void ClimbTowerReportBubble::ShowButtons(Ptr<RTSResGameLevelData> level) {
    const bool isOther = level && level->Status == EnumResLevelType::OTHER;
    mAttackButton->SetButtonText(Lang::GetString(Lang::Attack));
    mAttackButton->SetActive(isOther);
    mSweepButton->SetButtonText(Lang::GetString("reslevel_owner_change_btn_name"));
    mSweepButton->SetActive(isOther);
    // The button stays visible but can't be pressed while IsRefresh is false. Checking isOther
    // first also keeps a null level from being read.
    mSweepButton->SetInteractable(isOther && level->IsRefresh);
    mScoutButton->SetButtonText(isOther ? Lang::GetString(Lang::Scouting) : Lang::GetString("reslevel_owner_btn_name"));
    mScoutButton->SetActive(bool(level));
}

void ClimbTowerReportBubble::ShowRewards(Ptr<RTSResGameLevelData> level) {
    constexpr float cardSize = 72;
    const bool isOther = level && level->Status == EnumResLevelType::OTHER;
    // The store is shown for another player's level; otherwise the list is empty, which hides both
    // its title and its row below.
    const ItemPresenterInfoList stored = isOther ? level->CurRewards : ItemPresenterInfoList();
    mRewardsTitle->SetText(Lang::GetString("reslevel_res_num"));
    // These are the rewards of the level itself, not of the recorded attack. Without a level the
    // row gets an empty list.
    mRewards->SetRewards(level ? level->GameLevelData->RewardsInfo : ItemPresenterInfoList(), cardSize);
    mStoreTitle->SetText(Lang::GetString("reslevel_res_num2"));  // "In store now"
    mStoreTitle->SetActive(!stored.empty());
    mStoredRewards->SetRewards(stored, cardSize);
    mStoredRewards->Root()->SetActive(!stored.empty());
}
