#pragma once
// What the windows of quests share.

#include "progression/quests/QuestModel.h"
#include "ui/core/UIObject.h"
#include "ui/style/StyleIds.h"

class AdvancedImage;
class ItemPresenter;
class UIHotImage;

QuestSystem& Quests();  // only for its windows, which don't outlive it
// Calls `show` now, and whenever a main quest, the chapter or the main building's level changes. The number that it
// gets means nothing.
void FollowQuests(const Callback<int32_t>& show, DisposableGroup& group);
void GoToQuest(Ref<QuestModel> quest);  // takes its own Ref, as the page that holds the quest closes first

// A quest's picture, and a smaller one on it.
class QuestIcons : public UIItem {
public:
    void ShowPictures(const QuestConfigLine& row);

private:
    void OnBind(Binder& node) override;

    Ref<UIHotImage> mPicture;
    Ref<AdvancedImage> mMark;
};

// A reward's picture with its amount, in a quest's row.
class QuestCellTaskRewardCell : public UIItem {
public:
    void Binding(const Ref<ItemPresenterInfo>& reward);
    void SetTextStyle(TextStyleEnum style);

protected:
    bool mAlwaysShowsAmount = false;

private:
    void OnBind(Binder& node) override;

    Ref<ItemPresenter> mPicture;
    Ref<StyledText> mAmount;
};

// A bar with its numbers on it, over a template's "progress".
class QuestProgressBar : public UIItem {
public:
    void ShowProgress(int32_t value, int32_t target, std::string_view format = "{0}/{1}");

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mText;
};
