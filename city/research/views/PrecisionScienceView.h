#pragma once
// The grid of a precision group. Lines lead from each research up to those that it requires.

#include "ui/bars/UIActionBarBaseView.h"

class SciencePointsItem;
struct PrecisionScienceClassData;

class PrecisionScienceView : public UIActionBarBaseView {
public:
    static void Open(const PrecisionScienceClassData& data);

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }
    void OnBind(Binder& node) override;
    void ShowGrid();

    Ref<SciencePointsItem> mPoints;
    Ref<TableView> mSciences;
    int32_t mClassId = 0;
};
