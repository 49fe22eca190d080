/*
 * Shows a single quest in a window of its own. Open creates the view and hands it the quest
 * through Follow, which stores it in mQuest and subscribes to the quest data; the signal of the
 * current quests then leads to ShowQuest, which fills the parts from mQuest. The claim button
 * sends the same quest, and the window closes itself when the reward signal names that quest's id.
 */
#include "progression/quests/views/QuestDetailView.h"

#include "progression/quests/QuestSystem.h"
#include "progression/quests/views/QuestParts.h"
#include "ui/ViewParts.h"
#include "ui/cells/SmallCells.h"
#include "ui/items/ItemPresenter.h"

namespace {

class QuestDetailViewRewardCell : public UIItem {
public:
    void Binding(const Ref<ItemPresenterInfo>& reward, int32_t index) {
        // Rows 1, 3, 5 and so on get the background, so that neighbouring rows can be told apart.
        mBackground->SetActive(index % 2 == 1);
        mName->SetText(reward->Name());
        mAmount->SetText(std::to_string(reward->Count.Value()));
        mPicture->SetContext(reward, EnumPresenterStyle::NoBorderIconOnlyStyle);
        mPicture->SetClickActive(false);
        mPicture->SetSize({40, 40});
    }

private:
    void OnBind(Binder& node) override {
        node("mBackground", mBackground)("mPicture", mPicture)("mLblName", mName)("mLblNumber", mAmount);
    }

    Ref<Node> mBackground;
    Ref<ItemPresenter> mPicture;
    Ref<StyledText> mName, mAmount;
};

}  // namespace

void QuestDetailView::Open(const Ref<QuestModel>& quest) {
    UIManager::CreateActionBarView<QuestDetailView>()->Follow(quest);
}

void QuestDetailView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("rts_name_995237"));  // "Quests"
}

void QuestDetailView::OnBind(Binder& node) {
    node("subTitle1", mNameHeading);
    node("Stage/Icons", mIcons);
    node("Quest/mLblDesc", mGoal);
    node("Quest/mProgress", mProgress);
    node("subTitle2", mRewardHeading);
    node("mRewards", mRewards);
    // The press reads mQuest when it happens, so the handler can be bound here before Follow has
    // set the quest.
    node("Bottom/mBtnReward", mClaimButton, [this] { Quests().QuestDataController.SendQuestRewardCommand(mQuest); });
    node("Bottom/mBtnReward/busyIndicator", mBusy);
}

void QuestDetailView::OnInitializeComponent() {
    mNameHeading->SetSubTitleStyle(TextStyleEnum::KEL_Green_W2_Medium_);
    mRewardHeading->SetBgSpriteByName("W_area_title_yellow");
    mRewardHeading->SetSubTitleStyle(TextStyleEnum::KEL_Yellow_W2_Medium_);
    mRewardHeading->SetSubTitle(Lang::GetString(Lang::ClaimIt));
}

void QuestDetailView::Follow(const Ref<QuestModel>& quest) {
    // Stored before the subscriptions, since a handler may be called as soon as it subscribes, and
    // both handlers below read mQuest.
    mQuest = quest;
    const auto onRewarded = [this](int32_t id) {
        // The signal carries the id of whichever quest was rewarded, so a claim made for another
        // quest must not close this window.
        if (id == mQuest->Config->Id) Close();
    };
    QuestDataController& quests = Quests().QuestDataController;
    quests.mQuestModelRewardObservable.Subscribe({this, onRewarded}).AddTo(Disposables());
    quests.mcurrentQuestModelsObservable.Subscribe({this, [this] { ShowQuest(); }}).AddTo(Disposables());
    quest->IsClaiming.Subscribe({mBusy, &Node::SetActive}).AddTo(Disposables());
}

void QuestDetailView::ShowQuest() {
    mNameHeading->SetSubTitle(mQuest->GetName());
    mGoal->SetText(Lang::GetString(mQuest->Config->Target));
    mProgress->ShowProgress(mQuest->CurValue, mQuest->MaxValue);
    // COMPLETE is the only state with something to claim: a quest still in progress and one
    // already rewarded both leave the button off.
    mClaimButton->SetInteractable(mQuest->State == QuestState::COMPLETE);
    mIcons->ShowPictures(*mQuest->Config);
    ShowRows<QuestDetailViewRewardCell>(mRewards, mQuest->Rewards);
}
