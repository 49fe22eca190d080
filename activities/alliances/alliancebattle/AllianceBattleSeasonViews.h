#pragma once
// A season's rewards and matches, the members who take part in the next match, and the result of a match.

#include "activities/alliances/alliancebattle/AllianceBattleModels.h"
#include "ui/alerts/UIAlertBody.h"

class RewardBar;

namespace AllianceBattles {

class AllianceBattleSeasonView : public UIItem {
public:
    void Refresh(const AllianceBattleInfoModel& model);

private:
    void OnBind(Binder& node) override;

    Ref<RewardBar> mProgress;
    Ref<TableView> mMatches;
};

class AllianceBattleDetailView : public UIItem {
public:
    void Refresh(const AllianceBattleInfoModel& model);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;

    Ref<StyledText> mSlot, mEmptyHint;
    Ref<TableView> mMembers;
};

class AllianceBattleResultView : public UIAlertBody {
public:
    static void Open(bool success);  // false also after a tie

private:
    void OnBind(Binder& node) override;

    Ref<UIHotImage> mResult;
};

}  // namespace AllianceBattles
