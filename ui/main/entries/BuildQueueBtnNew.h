#pragma once
// The city's queues on the main screen: a column of thin bars. A tap replaces it with a list of cells, which have
// buttons for what can be done about each queue.

#include "ui/main/IMainUIProperty.h"

class BuildQueueCellNew;
class QueueSimplifyProgressBar;

class BuildQueueBtnNew : public IMainUIProperty {
public:
    BuildQueueBtnNew();

    void UpdateItems();
    void ShowNodeQueue() { Slide(/*showsBars=*/true); }
    void ShowCellList() { Slide(/*showsBars=*/false); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void WatchQueues();
    void UpdateBadge();
    void Slide(bool showsBars);
    void SlideColumn();
    void SlideCells();

    Ref<Node> mBarsPart, mBarsPlace, mCellsPart;
    Ref<UIRedPointDigital> mBadge;
    RefList<QueueSimplifyProgressBar> mBars;
    RefList<BuildQueueCellNew> mCells;
    DisposableGroup mStateSubscriptions;  // the queues of the present server
    SerialDisposable mSlideEnd;           // switches off what has slid away
    bool mShowsBars = true;
};
