/*
 * Shows the current chapter with its tasks and reward, or the level that unlocks it. ShowChapter
 * fills the window from the chapter controller, and each task row sends its own claim or leads to
 * its quest. Claiming the whole chapter replaces this window with the one for rewards, and the end
 * of that one leads on to the next chapter's page or to a guide section. A row asks for the guide
 * hand by a message, which the window remembers until it next shows the tasks.
 */
#include "progression/quests/views/ChapterTaskView.h"

#include "app/audio/AudioSystem.h"
#include "app/platform/PublishHelper.h"
#include "config/types/GuideTarget.h"
#include "engine/reactive/MessageBroker.h"
#include "progression/quests/QuestSystem.h"
#include "progression/quests/views/ChapterTaskAniView.h"
#include "progression/quests/views/QuestParts.h"
#include "progression/tutorial/GuideProvider.h"
#include "ui/ViewParts.h"
#include "ui/cells/EffectItems.h"
#include "ui/cells/GuideHand.h"
#include "ui/items/ItemCards.h"

namespace {

// The flag is set in the constructor, so it holds before the first reward is bound to the cell.
class ChapterTaskCellRewardCell : public QuestCellTaskRewardCell {
public:
    ChapterTaskCellRewardCell() { mAlwaysShowsAmount = true; }
};

class ChapterTaskCell : public UIItem {
public:
    void Binding(const Ref<QuestModel>& quest, int32_t index) {
        mQuest = quest;
        // Drops the subscription to the previous quest, which would otherwise go on switching this
        // row's busy sign.
        WhileBound().Clear();
        quest->IsClaiming.Subscribe({mBusy, &Node::SetActive}).AddTo(WhileBound());
        // Rows 0, 2, 4 and so on have the stripe.
        mStripe->SetActive(index % 2 == 0);
        mName->SetText(quest->GetName());
        mCount->SetText(Format("({0}/{1})", quest->ShownValue(), quest->MaxValue));
        mDoneMark->SetActive(quest->IsTaken());
        // The go button is for quests that are neither taken nor claimable, so it gives way to the
        // claim button and later to the mark.
        mGoButton->SetActive(!quest->IsTaken() && !quest->CanClaim());
        mClaimButton->SetActive(quest->CanClaim());
        ShowItems<ChapterTaskCellRewardCell>(mRewardRow, quest->Rewards);
    }

    void HighlightGoButton(bool show) {
        // The effect is made when a row first has to shine and is then kept and switched. Rows
        // that never shine don't get one.
        if (show && !mShine) mShine = AddSubitemToNode<btn_effects>(mGoButton);
        if (mShine) mShine->SetActive(show);
    }

    void AddGuideHand() {
        // ShowTasks calls this at every showing for the remembered row, so a second call must not
        // add a second hand.
        if (mHand) return;
        mHand = AddSubitemToNode<GuideHand>(mGoButton);
        mHand->SetDirection(0, /*flip=*/true);
    }

private:
    void OnBind(Binder& node) override {
        node("mLayerBg", mStripe);
        node("Texts/mLblName", mName);
        node("Texts/Line/mLblNum", mCount);
        node("Texts/Line/mNodeReward", mRewardRow);
        // Reads mQuest at the click, so the handler made once here serves whichever quest is
        // bound.
        node("mBtnGoTo", mGoButton, [this] { GoToQuest(mQuest); });
        node("mBtnReward", mClaimButton, &ChapterTaskCell::OnClickClaim);
        node("mBtnReward/busyIndicator", mBusy);
        node("mSprDuiGou", mDoneMark);
    }

    void OnInitGuideObjIdentify() override {
        using enum Idientify_Index_Enum;
        mGuide.AddIdentify(mClaimButton, {Guide_View_Param_Test, Chaptertaskcell_4121500});
        mGuide.AddIdentify(mGoButton, {Chaptertaskcell_4131110});
    }

    // Sends the claim first, then deals with the guide. The message doesn't draw the hand:
    // ChapterTaskView stores the row, and the hand appears when ShowTasks runs again. Rows count
    // from 0, so 1 is the second, whichever row was claimed.
    void OnClickClaim() {
        Quests().QuestDataController.ChapterTaskQuestRewardCommand(mQuest);
        constexpr int32_t secondRow = 1;
        if (Systems().Guide()->IsInGuideProcess(Section_Index_Enum::Section_Beginner_Upgradebase))
            MessageBroker::Publish(MessageChapterCellShowGuideHand{secondRow});
        if (GuideProvider::IsInNewer()) GuideProvider::HandleNewerEnd();  // his first reward ends the first minutes
    }

    Ref<Node> mStripe, mRewardRow, mGoButton, mClaimButton, mBusy, mDoneMark;
    Ref<StyledText> mName, mCount;
    Ref<UIItem> mShine;
    Ref<GuideHand> mHand;
    Ref<QuestModel> mQuest;
};

// The rewards of the finished chapter. The next chapter begins when this closes, in whatever way.
class ChapterTaskRewardView : public UIAlertBody {
    void OnBind(Binder& node) override {
        node("Title/mLblTitle", mTitle);
        node("mStackPanel{0}", mRows, 2);
        node("Bottom/mBtnClose", [this] { CloseAlert(); });
    }

    void OnInitializeComponent() override {
        constexpr size_t cardsOfARow = 3;
        const ChapterQuestController& chapter = Quests().ChapterQuestController;
        mTitle->SetText(chapter.Title() + " " + Lang::GetString(137404));  // "complete"
        // Three cards fill the first row before the second begins: reward 2 goes to row 0, reward
        // 3 to row 1. Two rows hold six cards, and rewards beyond that are not shown.
        for (size_t i = 0; i < std::min(chapter.QcRewards.size(), cardsOfARow * mRows.size()); ++i)
            AddSubitemToNode<ItemCardWithNameAndNumber>(mRows[i / cardsOfARow])
                ->SetContext(chapter.QcRewards[i], EnumPresenterStyle::NormalStyle);
        // With three rewards or fewer the second row is empty and is hidden.
        mRows[1]->SetActive(chapter.QcRewards.size() > cardsOfARow);
        Systems().Audio()->PlayUIAudio("chapter_fin");
    }

    void OnDestroy() override {
        UIAlertBody::OnDestroy();
        // The window can also be destroyed while the game shuts down or before quests are loaded,
        // so the systems are checked before anything is opened.
        Ptr<QuestSystem> quests = HasSystems() ? Systems().Quest() : nullptr;
        if (!quests || !quests->IsLoaded()) return;
        const ChapterQuestController& chapter = quests->ChapterQuestController;
        // Without a choice to make, the next chapter's page opens, and Open itself does nothing if
        // no chapter is open. With a choice, the guide section starts only while the chapter's
        // tasks are being done. In the remaining case nothing follows.
        if (!chapter.MustChooseNextChapter())
            ChapterTaskAniView::Open();
        else if (chapter.isChapterTaskDoing())
            Systems().Guide()->GuideExecutive.StartSpecificSection(Section_Index_Enum::Section_Chapter_Task,
                                                                   chapter.CurrentChapterConfig->Guide_Id_Choosenext);
    }

    Ref<StyledText> mTitle;
    RefList<Node> mRows;
};

}  // namespace

void ChapterTaskView::OnBind(Binder& node) {
    node("Title/btn_Close", mCloseButton, [this] { CloseAlert(); });
    node("Title/mLblTitle", mTitle);
    node("Story/mSprNpc", mSpeaker);
    node("Story/mLblDesc", mSpeech);
    node("mNodeList", mTasks);
    node("mNode2", mRewardPart);
    node("mNode2/Line/mRewards", mRewards);
    node("mNode2/Line/mBtnReward", mClaimButton, &ChapterTaskView::OnClickClaim);
    node("mNode3", mPlace);
    node("mNodeLock", mLockText);
}

void ChapterTaskView::OnInitializeComponent() {
    FollowQuests({this, &ChapterTaskView::ShowChapter}, Disposables());
    // Only stores the row. The hand waits for the next ShowTasks.
    const auto onHand = [this](const MessageChapterCellShowGuideHand& message) { mRowWithHand = message.id; };
    MessageBroker::Receive<MessageChapterCellShowGuideHand>({this, onHand}).AddTo(Disposables());
}

void ChapterTaskView::ShowChapter() {
    constexpr float cardSide = 90;
    const ChapterQuestController& chapter = Quests().ChapterQuestController;
    const int32_t number = chapter.GetCurrentDisplayID();
    ShowTitle(chapter);
    // The three blocks have different types, so each is turned into a plain node pointer to be
    // switched in one loop.
    for (Ptr<Node> block : {Ptr<Node>(mTasks), Ptr<Node>(mRewardPart), mPlace->GetNode()})
        block->SetActive(chapter.IsChapterOpen());
    mLockText->SetActive(chapter.IsChapterTaskLocked());
    // "Chapter {0} begins at Command Centre level {1}."
    if (chapter.IsChapterTaskLocked())
        return mLockText->SetText(Lang::GetString(163873, number, chapter.CurrentChapterConfig->Unlock_Lv));
    // A locked chapter has returned above, so its tasks, rewards and place are not filled.
    ShowTasks(chapter);
    mRewards->SetRewards(chapter.QcRewards, cardSide);
    mClaimButton->SetInteractable(chapter.IsChapterAllComplete());
    mPlace->SetText(Lang::GetString(163917, number, chapter.MaxStage));  // "Chapter {0} of {1}"
}

void ChapterTaskView::ShowTitle(const ChapterQuestController& chapter) {
    const auto row = chapter.CurrentChapterConfig;
    // Without a row the speaker, title and speech keep what they showed before.
    if (!row) return;
    mSpeaker->SetHotImageId(std::string(row->Npc_Pic) + (PublishHelper::IsChinaChannel() ? "_cn" : ""));
    mTitle->SetText(chapter.Title() + " " + Lang::GetString(row->Name));
    mSpeech->SetText(Lang::GetString(row->Desc));
}

void ChapterTaskView::ShowTasks(const ChapterQuestController& chapter) {
    const RefList<QuestModel> quests = chapter.QuestModels();
    // Finds the first quest still in progress. For the states complete, ACCEPT, ACCEPT that is row
    // 1. If there is none, the index equals the number of quests, which no row has, so nothing
    // shines.
    const auto next = std::ranges::find(quests, QuestState::ACCEPT, [](auto& quest) { return quest->State; });
    // During a lesson nothing shines: its hand may point at another button.
    const int64_t shiningRow = GuideProvider::IsInTutorial() ? -1 : next - quests.begin();
    for (int32_t row = 0; const Ref<ChapterTaskCell>& cell : ShowItems<ChapterTaskCell>(mTasks, quests)) {
        // Called for every row, also with false, so that the shine leaves a row when the next task
        // takes over.
        cell->HighlightGoButton(row == shiningRow);
        if (row == mRowWithHand) cell->AddGuideHand();
        ++row;
    }
}

void ChapterTaskView::OnClickClaim() {
    ChapterQuestController& chapter = Quests().ChapterQuestController;
    // The window stays open after the click. Only the callback closes it and opens the rewards.
    chapter.SendChapterTaskGetRewardCommand(chapter.GetNextChapterTaskIds(), {this, &ChapterTaskView::OnRewarded});
}

void ChapterTaskView::OnRewarded() {
    CloseAlert();
    OpenAlert<ChapterTaskRewardView>();
}
