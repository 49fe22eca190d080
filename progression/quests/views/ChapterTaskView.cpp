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

class ChapterTaskCellRewardCell : public QuestCellTaskRewardCell {
public:
    ChapterTaskCellRewardCell() { mAlwaysShowsAmount = true; }
};

class ChapterTaskCell : public UIItem {
public:
    void Binding(const Ref<QuestModel>& quest, int index) {
        mQuestModel = quest;
        WhileBound().Clear();
        quest->IsClaiming.Subscribe({this, [this](bool is) { mBusyIndicator->SetActive(is); }}).AddTo(WhileBound());
        mLayerBg->SetActive(index % 2 == 0);
        mLblName->SetText(quest->GetName());
        mLblNum->SetText(Format("({0}/{1})", quest->ShownValue(), quest->MaxValue));
        mSprDuiGou->SetActive(quest->IsTaken());
        mBtnGoTo->SetActive(!quest->IsTaken() && !quest->CanClaim());
        mBtnReward->SetActive(quest->CanClaim());
        ShowItems<ChapterTaskCellRewardCell>(mNodeReward, quest->Rewards);
    }

    void ShowBtnGuideEffect(bool show) {
        if (show && !mEffect) mEffect = AddSubitemToNode<btn_effects>(mBtnGoTo);
        if (mEffect) mEffect->SetActive(show);
    }

    void AddGuideHand() {
        if (!mHand) (mHand = AddSubitemToNode<GuideHand>(mBtnGoTo))->SetDirection(0, /*flip=*/true);
    }

private:
    void OnBind(Binder& node) override {
        node("mLayerBg", mLayerBg);
        node("Texts/mLblName", mLblName);
        node("Texts/Line/mLblNum", mLblNum);
        node("Texts/Line/mNodeReward", mNodeReward);
        node("mBtnGoTo", mBtnGoTo, [this] { GoToQuest(mQuestModel); });
        node("mBtnReward", mBtnReward, &ChapterTaskCell::OnClickRewardBtn);
        node("mBtnReward/busyIndicator", mBusyIndicator);
        node("mSprDuiGou", mSprDuiGou);
    }

    void OnInitGuideObjIdentify() override {
        using enum Idientify_Index_Enum;
        mGuide.AddIdentify(mBtnReward, {Guide_View_Param_Test, Chaptertaskcell_4121500});
        mGuide.AddIdentify(mBtnGoTo, {Chaptertaskcell_4131110});
    }

    void OnClickRewardBtn() {
        Quests().QuestDataController.ChapterTaskQuestRewardCommand(mQuestModel);
        Ptr<GuideSystem> guide = Systems().Guide();
        if (guide->IsInGuideProcess(Section_Index_Enum::Section_Beginner_Upgradebase))
            MessageBroker::Publish(MessageChapterCellShowGuideHand{1});   // the first task is done
        if (GuideProvider::IsInNewer()) GuideProvider::HandleNewerEnd();  // his first reward ends the first minutes
    }

    Ref<Node> mLayerBg, mNodeReward, mBtnGoTo, mBtnReward, mBusyIndicator, mSprDuiGou;
    Ref<StyledText> mLblName, mLblNum;
    Ref<UIItem> mEffect;
    Ref<GuideHand> mHand;
    Ref<QuestModel> mQuestModel;
};

// The rewards of the finished chapter. The next chapter begins when this closes, in whatever way.
class ChapterTaskRewardView : public UIAlertBody {
    void OnBind(Binder& node) override {
        node("Title/mLblTitle", mLblTitle);
        node("mStackPanel{0}", mStackPanels, 2);
        node("Bottom/mBtnClose", [this] { CloseAlert(); });
    }

    void OnInitializeComponent() override {
        constexpr size_t cardsOfARow = 3;
        const ChapterQuestController& chapter = Quests().ChapterQuestController;
        mLblTitle->SetText(chapter.Title() + " " + Lang::GetString(137404));  // "complete"
        for (size_t i = 0; i < std::min(chapter.QcRewards.size(), cardsOfARow * mStackPanels.size()); ++i)
            AddSubitemToNode<ItemCardWithNameAndNumber>(mStackPanels[i / cardsOfARow])
                ->SetContext(chapter.QcRewards[i], EnumPresenterStyle::NormalStyle);
        mStackPanels[1]->SetActive(chapter.QcRewards.size() > cardsOfARow);
        Systems().Audio()->PlayUIAudio("chapter_fin");
    }

    void OnDestroy() override {
        UIAlertBody::OnDestroy();
        Ptr<QuestSystem> quests = HasSystems() ? Systems().Quest() : nullptr;
        if (!quests || !quests->IsLoaded()) return;
        const ChapterQuestController& chapter = quests->ChapterQuestController;
        if (!chapter.MustChooseNextChapter())
            ChapterTaskAniView::Open();
        else if (chapter.isChapterTaskDoing())
            Systems().Guide()->GuideExecutive.StartSpecificSection(Section_Index_Enum::Section_Chapter_Task,
                                                                   chapter.CurrentChapterConfig->Guide_Id_Choosenext);
    }

    Ref<StyledText> mLblTitle;
    RefList<Node> mStackPanels;
};

}  // namespace

void ChapterTaskView::OnBind(Binder& node) {
    node("Title/btn_Close", mBtnClose, [this] { CloseAlert(); });
    node("Title/mLblTitle", mLblTitle);
    node("Story/mSprNpc", mSprNpc);
    node("Story/mLblDesc", mLblDesc);
    node("mNodeList", mNodeList);
    node("mNode2", mRewardPart);
    node("mNode2/Line/mRewards", mRewards);
    node("mNode2/Line/mBtnReward", mBtnReward, &ChapterTaskView::OnClickRewardBtn);
    node("mNode3", mLblStep);
    node("mNodeLock", mLblLock);
}

void ChapterTaskView::OnInitializeComponent() {
    FollowTasks({this, &ChapterTaskView::ShowView}, Disposables());
    const auto onHand = [this](const MessageChapterCellShowGuideHand& message) { mGuideHandCellId = message.id; };
    MessageBroker::Receive<MessageChapterCellShowGuideHand>({this, onHand}).AddTo(Disposables());
}

void ChapterTaskView::ShowView() {
    const ChapterQuestController& chapter = Quests().ChapterQuestController;
    const int32_t number = chapter.GetCurrentDisplayID();
    UpdateTitleNode(chapter);
    for (Ptr<Node> block : {Ptr<Node>(mNodeList), Ptr<Node>(mRewardPart), mLblStep->GetNode()})
        block->SetActive(chapter.IsChapterOpen());
    mLblLock->SetActive(chapter.IsChapterTaskLocked());
    // "Chapter {0} begins at Command Center level {1}."
    if (chapter.IsChapterTaskLocked())
        return mLblLock->SetText(Lang::GetString(163873, number, chapter.CurrentChapterConfig->Unlock_Lv));
    UpdateTaskNode(chapter);
    mRewards->SetRewards(chapter.QcRewards, 90);
    mBtnReward->SetInteractable(chapter.IsChapterAllComplete());
    mLblStep->SetText(Lang::GetString(163917, number, chapter.MaxStage));  // "Chapter {0} of {1}"
}

void ChapterTaskView::UpdateTitleNode(const ChapterQuestController& chapter) {
    const auto row = chapter.CurrentChapterConfig;
    if (!row) return;
    mSprNpc->SetHotImageId(std::string(row->Npc_Pic) + (PublishHelper::IsChinaChannel() ? "_cn" : ""));
    mLblTitle->SetText(chapter.Title() + " " + Lang::GetString(row->Name));
    mLblDesc->SetText(Lang::GetString(row->Desc));
}

void ChapterTaskView::UpdateTaskNode(const ChapterQuestController& chapter) {
    const RefList<QuestModel> quests = chapter.QuestModels();
    const auto next = std::ranges::find(quests, QuestState::ACCEPT, [](auto& quest) { return quest->State; });
    const bool hasHand = GuideProvider::IsInTutorial();  // which may point at another button
    for (int32_t i = 0; const Ref<ChapterTaskCell>& cell : ShowItems<ChapterTaskCell>(mNodeList, quests)) {
        cell->ShowBtnGuideEffect(!hasHand && i == next - quests.begin());
        if (i++ == mGuideHandCellId) cell->AddGuideHand();
    }
}

void ChapterTaskView::OnClickRewardBtn() {
    ChapterQuestController& chapter = Quests().ChapterQuestController;
    chapter.SendChapterTaskGetRewardCommand(chapter.GetNextChapterTaskIds(), {this, &ChapterTaskView::OnRewardSuccess});
}

void ChapterTaskView::OnRewardSuccess() {
    CloseAlert();
    OpenAlert<ChapterTaskRewardView>();
}
