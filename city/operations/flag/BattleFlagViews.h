#pragma once
// All flags of the building, locked ones too. A tap on one describes it.

#include "ui/bars/UIActionBarBaseView.h"

class BattleFlagItem;
class BuildingModel;
class StyledText;

class BattleFlagView : public UIActionBarBaseView {
public:
    void ShowBattleFlagInfo(const BuildingModel& building);
    void UpdateActiveCountDown(int32_t index, int32_t seconds);  // called in every frame

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;

    Ref<StyledText> mHorns;
    Ref<Node> mFlags;
    RefList<BattleFlagItem> mRows;
    std::pair<int32_t, int32_t> mShownCountDown{-1, 0};
};
