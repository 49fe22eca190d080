#pragma once
// The panels that start or pay the next level of a research.

#include "city/research/CommonScienceDataProvider.h"
#include "city/research/views/ScienceUpView.h"

// Updates itself when its research changes.
class ScienceLevelPanel : public ScienceUpView {
protected:
    void ShowUpView(int32_t scienceID);  // ignores unknown ids
    virtual void ShowState() = 0;        // state, buttons and conditions
    void ShowResearch();

    ScienceListCellData mScience;

private:
    void OnClickMoreInfoBtn() override;
};

class CommonScienceUpView : public ScienceLevelPanel {
public:
    static void Open(const ScienceListCellData& data);

private:
    void ShowState() override;
    void ShowOffer();
    void ShowTimes();  // before and after effects
    void ShowProgress();
    Ptr<QueueInfo> RunningQueue() const;
    int32_t InstantPrice() const;

    void OnClickInstantBtn() override;
    void OfferInstantResearch();
    void OfferToFinish(const Ref<QueueInfo>& queue);
    void OnClickFreeBtn() override;
    void OnClickResearchBtn() override;
    void OnClickSpeedcardBtn() override;
    void StartResearch(int32_t gold);

    DisposableGroup mWatching;  // follows the research's queue while one runs
};

class PrecisionScienceUpView : public ScienceLevelPanel {
public:
    static void Open(int32_t scienceID);

private:
    void ShowState() override;
    void OnClickInstantBtn() override;

    SerialDisposable mOwnedPoints;  // he can get more while the panel is open
};
