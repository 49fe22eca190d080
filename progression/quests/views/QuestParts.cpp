/*
 * Holds the helpers and small cells that the quest windows and the quest bar have in common:
 * access to the quest system, one subscription to all that changes quests, the jump to a quest's
 * goal, and the drawing of icons, rewards and progress.
 */
#include "progression/quests/views/QuestParts.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/ItemSpec.h"
#include "engine/ui/controls/Selectable.h"
#include "progression/quests/QuestSystem.h"
#include "progression/quests/jumps/QuestGoSpec.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "ui/items/ItemPresenter.h"

// Dereferences without a check, so the quest system must exist. Code that can run without it, such
// as QuestBar, asks Systems().Quest() first.
QuestSystem& Quests() { return *Systems().Quest(); }

// One action may set off several of these sources, so `show` has to bear being called repeatedly.
// The subscriptions last as long as the group.
void FollowQuests(const Callback<int32_t>& show, DisposableGroup& group) {
    Quests().ChapterQuestController.DataChangeObservable.Subscribe(show).AddTo(group);
    Quests().QuestDataController.mcurrentQuestModelsObservable.Subscribe(show).AddTo(group);
    Quests().QuestDataController.mQuestModelRewardObservable.Subscribe(show).AddTo(group);
    City().BaseLevel.Subscribe(show).AddTo(group);  // it opens chapters
}

void GoToQuest(Ref<QuestModel> quest) {
    // The windows close even for a quest without a config, which then has nowhere to jump to.
    UIManager::BackToUIMain();
    if (quest->Config) QuestGoSpec::GetQuestJumper(*quest->Config).Goto();
}

void QuestIcons::OnBind(Binder& node) { node("mIcon1", mPicture)("mIcon2", mMark); }

void QuestIcons::ShowPictures(const QuestConfigLine& row) {
    // Both nodes are switched on every call, as a reused row may still show the pictures of
    // another quest.
    mPicture->SetActive(!row.Icon1.empty());
    mMark->SetActive(!row.Icon2.empty());
    if (!row.Icon1.empty()) mPicture->SetHotImageId(std::string(row.Icon1));
    if (!row.Icon2.empty()) mMark->SetSprite(SpriteCollectionManager::GetSprite(std::string(row.Icon2)));
}

void QuestCellTaskRewardCell::OnBind(Binder& node) {
    node("mIcon", mPicture);
    node("mLblAmount", mAmount);
}

void QuestCellTaskRewardCell::Binding(const Ref<ItemPresenterInfo>& reward) {
    mPicture->SetContext(reward, EnumPresenterStyle::NoBorderIconOnlyStyle);
    mPicture->SetSize({38, 38});
    mAmount->SetText(std::to_string(reward->Count.Value()));
    mAmount->SetActive(mAlwaysShowsAmount || ItemSpec::IsDisplayItemNumber(*reward));
}

void QuestCellTaskRewardCell::SetTextStyle(TextStyleEnum style) { mAmount->SetStyle(style); }

void QuestProgressBar::OnBind(Binder& node) { node("Text", mText); }

void QuestProgressBar::ShowProgress(int32_t value, int32_t target, std::string_view format) {
    // Only the text is capped here: with value 12 and target 10 it reads 10/10, while
    // BarFill::Share gets the raw 12.
    mText->SetText(Format(format, std::min(value, target), target));
    Root()->Get<Slider>()->SetValue(BarFill::Share(value, target));
}
