/*
 * Builds the page of main quests from the quest data. ShowRecommended picks the quest for the row
 * on top, GroupQuests sorts the others into kinds, and ShowGroups turns mGroups into headings and
 * rows. A change of the current quests rebuilds all of it through ShowView, while a claimed reward
 * goes through ShowAfterClaim, which renews only the claimable group and keeps the other groups as
 * they were. The recommended quest has to be chosen before the grouping, because mRecommended is
 * left out of the groups.
 */
#include "progression/quests/views/QuestView.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/core/Sort.h"
#include "player/config/UnlockDataProvider.h"
#include "progression/quests/QuestSystem.h"
#include "progression/quests/views/QuestDetailView.h"
#include "progression/quests/views/QuestParts.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/cells/SmallCells.h"

namespace {

// The order of the sections from top to bottom, with claimable quests first. ShowGroups walks only
// this list, so a kind that is missing here would be grouped but not shown.
constexpr QuestType orderOfTypes[] = {
    QuestType::AT_Reward, QuestType::AR_Building, QuestType::AT_TD,       QuestType::AT_Monster, QuestType::AT_Military,
    QuestType::AT_Battle, QuestType::AT_RTS,      QuestType::AT_Research, QuestType::AT_Hero,    QuestType::AT_Other};

// The first gathering and the first hunt are lessons of the tutorial. The table has neither quest now.
void GoToListedQuest(Ref<QuestModel> quest) {
    constexpr int32_t firstGathering = 2803403, firstHunt = 2206801;
    const int32_t id = quest->Config->Id;
    // All other quests go straight to their goal. Only these two need the world map to be open and
    // try a lesson first.
    if (id != firstGathering && id != firstHunt) return GoToQuest(quest);
    const UnlockDataProvider& unlocks = Unlocks();
    // "The world map opens at Command Centre level {0}."
    if (!unlocks.IsNewUnlockLevelUnlocked(EnumUnlockType::DDT))
        return ToastOf("qn_unlock_text9", unlocks.GetNewUnlockLevel(EnumUnlockType::DDT));
    using enum Section_Index_Enum;
    // This closes the page along with the row that was pressed. The function's own Ref keeps the
    // quest alive for the GoToQuest at the end.
    UIManager::BackToUIMain();
    Systems().Guide()->GuideExecutive.StartSpecificSection(id == firstHunt ? Section_Worldmap_Monster_1
                                                                           : Section_Worldmap_Resource_Gather);
    if (!GuideProvider::IsInTutorial()) GoToQuest(quest);  // players aren't given these lessons now
}

// The category matters only for headings other than the one for rewards, which has a fixed text.
void ShowQuestHeading(CommonSubTitle& heading, QuestType type, int32_t category) {
    const bool isReward = type == QuestType::AT_Reward;
    heading.SetBgSpriteByName(isReward ? "W_title_level1_yellow" : "W_title_level1_green");
    heading.SetSubTitleStyle(isReward ? TextStyleEnum::KEL_Yellow_W3_Normal_ : TextStyleEnum::KEL_Green_W4_Normal_);
    // "Claim"
    heading.SetSubTitle(Lang::GetString(isReward ? "137403" : Format("achievement_category_name_{0}", category)));
}

TextStyleEnum RewardStyle(bool isRecommend, bool isComplete) {
    if (isRecommend) return TextStyleEnum::KEL_White_Normal_;
    return isComplete ? TextStyleEnum::KEL_Yellow_W3_Normal_ : TextStyleEnum::KEL_Green_W4_Normal_;
}

}  // namespace

// One quest's row. The list fills it through Binding; the row on top is the same class, filled
// through ShowView with isRecommend set, which drops the background and the icons and makes the
// reward amounts white.
class QuestCellTask : public UIItem {
public:
    void Binding(const Ref<QuestModel>& quest) { ShowView(quest, /*isRecommend=*/false); }

    void ShowView(const Ref<QuestModel>& quest, bool isRecommend) {
        using enum TextStyleEnum;
        mQuest = quest;
        const bool isComplete = quest->State == QuestState::COMPLETE;
        // Ends the subscription to the quest this row showed before, or a reused row's busy mark
        // would follow two quests.
        WhileBound().Clear();
        quest->IsClaiming.Subscribe({mBusy, &Node::SetActive}).AddTo(WhileBound());
        mBackground->SetActive(!isRecommend);
        mBackground->SetSprite(
            SpriteCollectionManager::GetSprite(isComplete ? "S_list_common_bg5" : "S_list_common_bg2"));
        mIcons->SetActive(!isRecommend);
        if (!isRecommend) mIcons->ShowPictures(*quest->Config);
        // Go and claim exclude each other, so the row shows exactly one of the two buttons.
        mGoButton->SetActive(!isComplete);
        mClaimButton->SetActive(isComplete);
        mName->SetStyle(isComplete ? KEL_Yellow_W3_Small_ : KEL_Green_W2_Small_);  // names of two lines fit
        mName->SetText(quest->GetName());
        mProgress->ShowProgress(quest->CurValue, quest->MaxValue);
        for (const auto& cell : ShowItems<QuestCellTaskRewardCell>(mRewards, quest->Rewards))
            cell->SetTextStyle(RewardStyle(isRecommend, isComplete));
    }

private:
    void OnBind(Binder& node) override {
        node("mBackground", mBackground);
        // This and the buttons below read mQuest at the press, so a row that has been filled again
        // acts on the quest it shows now.
        node("touchArea", [this] { QuestDetailView::Open(mQuest); });
        node("Icons", mIcons);
        node("Texts/mLblName", mName);
        node("Texts/mProgress", mProgress);
        node("Texts/mRewards", mRewards);
        node("mBtnGo", mGoButton, [this] { GoToListedQuest(mQuest); });
        node("mBtnReward", mClaimButton, [this] { Quests().QuestDataController.SendQuestRewardCommand(mQuest); });
        node("mBtnReward/busyIndicator", mBusy);
    }

    Ref<AdvancedImage> mBackground;
    Ref<QuestIcons> mIcons;
    Ref<StyledText> mName;
    Ref<QuestProgressBar> mProgress;
    Ref<Node> mRewards, mGoButton, mClaimButton, mBusy;
    Ref<QuestModel> mQuest;
};

void QuestView::OnBind(Binder& node) {
    node("mRecommendNode", mRecommendedPart);
    node("mRecommendNode/Row", mRecommendedRow);
    node("mList", mList)("mEmpty", mEmptyHint);
}

void QuestView::OnInitializeComponent() {
    QuestDataController& quests = Quests().QuestDataController;
    // A change of the list may add, drop and move rows. A claim has its own handler below, which
    // holds the rows still.
    quests.mcurrentQuestModelsObservable.Subscribe({this, [this] { ShowView(); }}).AddTo(Disposables());
    quests.mQuestModelRewardObservable.Subscribe({this, [this] { ShowAfterClaim(); }}).AddTo(Disposables());
}

void QuestView::ShowView() {
    ShowRecommended();
    mGroups = GroupQuests();
    // A missing group is created empty by the index, which makes this 0. ShowAfterClaim then lists
    // no claimable quests until the next full rebuild.
    mClaimRows = mGroups[QuestType::AT_Reward].size();
    ShowGroups();
}

// The rows stay where they are, so that a second press doesn't claim another quest, and none is added.
void QuestView::ShowAfterClaim() {
    ShowRecommended();
    RefList<QuestModel>& claimable = mGroups[QuestType::AT_Reward];
    // The fresh grouping already leaves out the new recommended quest. Only its claimable group is
    // taken; the others stay as ShowView last built them.
    claimable = GroupQuests()[QuestType::AT_Reward];
    // The section may shrink but not outgrow the last full build: with mClaimRows 1 and two quests
    // claimable now, one is listed; with mClaimRows 2 and one left, that one is.
    claimable.resize(std::min(mClaimRows, claimable.size()));
    // The quest just chosen as recommended may still stand in one of the older groups, where it
    // would show a second time.
    for (auto& [type, quests] : mGroups) std::erase(quests, mRecommended);
    ShowGroups();
}

void QuestView::ShowRecommended() {
    mRecommended = Quests().QuestDataController.GetRecommendQuestModel();
    mRecommendedPart->SetActive(bool(mRecommended));
    if (mRecommended) mRecommendedRow->ShowView(mRecommended, /*isRecommend=*/true);
}

QuestView::Groups QuestView::GroupQuests() const {
    const QuestDataController& all = Quests().QuestDataController;
    Groups groups;
    for (const auto& [id, quest] : all.CurrentQuestModels()) {
        // The recommended quest has its own row above the list, so it is skipped here.
        if (quest == mRecommended || !all.IsListed(*quest)) continue;
        // Category 0 counts as AT_Other; other values are taken as the QuestType itself. A
        // COMPLETE quest leaves its kind and joins the claimable ones.
        const auto kind = quest->Config->Category == 0 ? QuestType::AT_Other : QuestType(quest->Config->Category);
        groups[quest->State == QuestState::COMPLETE ? QuestType::AT_Reward : kind].push_back(quest);
    }
    for (auto& [type, quests] : groups) {
        // The sort must come before the cut, because it decides which quests stay. The minimum
        // keeps resize from padding a short group with null entries.
        SortByKey(quests, [](const Ref<QuestModel>& quest) { return quest->Config->Order2; });
        quests.resize(std::min<size_t>(quests.size(), QuestDataController::MostListedOfAKind));
    }
    return groups;
}

void QuestView::ShowGroups() {
    constexpr float headingHeight = 48;
    RowList rows;
    for (QuestType type : orderOfTypes) {
        const RefList<QuestModel>& quests = mGroups[type];
        if (quests.empty()) continue;
        // The heading uses the first quest's raw category, so a group of AT_Other that begins with
        // category 0 asks for achievement_category_name_0.
        const int32_t category = quests[0]->Config->Category;
        // The lambda copies type and category, since it may run after this loop's variables are
        // gone.
        rows.Add<CommonSubTitle>([=](CommonSubTitle& row) { ShowQuestHeading(row, type, category); })
            .Height(headingHeight);
        for (const Ref<QuestModel>& quest : quests) rows.Add<QuestCellTask>(quest);
    }
    // The hint needs both to be missing: a recommended quest alone still fills the page.
    mEmptyHint->SetActive(!mRecommended && rows.Count() == 0);
    ShowRows(mList, rows);
}
