#pragma once
// The city's queues on the main screen: a column of thin bars, which a tap changes for a list of cells, each with what can
// be done about its queue.

#include "ui/main/IMainUIProperty.h"

class BuildQueueCellNew;
class QueueSimplifyProgressBar;

class BuildQueueBtnNew : public IMainUIProperty {
public:
    BuildQueueBtnNew();
    ~BuildQueueBtnNew() override;

    void UpdateItems();
    void ShowNodeQueue() { Slide(/*showNode=*/true); }
    void ShowCellList() { Slide(/*showNode=*/false); }

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void WatchQueues();
    void UpdateBadge();
    void Slide(bool showNode);

    Ref<Node> mProgressBarQueues, mNodeQueues, mCellQueues;
    Ref<UIRedPointDigital> mBadge;
    RefList<QueueSimplifyProgressBar> ltProgressBar;
    RefList<BuildQueueCellNew> ltCellItem;
    DisposableGroup mWatching;   // the queues of the present server
    SerialDisposable mSlideEnd;  // what has slid away costs nothing
    bool bShowNode = true;
};
