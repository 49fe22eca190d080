#pragma once
// The researches of one class.

#include "ui/bars/UIActionBarBaseView.h"

class SciencePointsItem;
class ScienceQueueStrip;
struct ScienceStageCellData;

class ScienceListView : public UIActionBarBaseView {
public:
    static Ref<ScienceListView> Open(const ScienceStageCellData& data);

    void SelectScienceItem(int32_t scienceID);  // scrolls to it and highlights it for a moment

private:
    void OnCreateProvider() override { SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX); }
    void OnBind(Binder& node) override;
    void ShowResearches();
    void Highlight(int32_t scienceID);  // 0: none

    Ref<SciencePointsItem> mPoints;
    Ref<ScienceQueueStrip> mQueues;
    Ref<TableView> mSciences;
    int32_t mClassId = 0, mHighlightedId = 0;
    std::vector<int32_t> mRowIds;
    SerialDisposable mHighlightTimer;
};
