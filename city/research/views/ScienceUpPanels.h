#pragma once
// The panels that start or pay the next level of a research.

#include "city/research/CommonScienceDataProvider.h"
#include "city/research/views/ScienceUpView.h"

// Updates itself when its research changes.
class ScienceLevelPanel : public ScienceUpView {
protected:
    void ShowUpView(int32_t scienceID);  // ignores unknown ids
    virtual void UpdateInfo() = 0;       // state, buttons and conditions
    void RefreshScienceUpView();

    ScienceListCellData mScience;

private:
    void OnClickMoreInfoBtn() override;
};

class CommonScienceUpView : public ScienceLevelPanel {
public:
    static void Open(const ScienceListCellData& data);

private:
    void UpdateInfo() override;
    void ShowOffer();
    void RefreshTimeProgressBar();
    Ptr<QueueInfo> RunningQueue() const;
    int32_t InstantPrice() const;

    void OnClickInstantBtn() override;
    void OnClickFreeBtn() override;
    void OnClickResearchBtn() override;
    void OnClickSpeedcardBtn() override;
    void Begin(int32_t gold);

    DisposableGroup mWatching;  // follows the research's queue while one runs
};

class PrecisionScienceUpView : public ScienceLevelPanel {
public:
    static void Open(int32_t scienceID);

private:
    void UpdateInfo() override;
    void OnClickInstantBtn() override;

    SerialDisposable mOwnedPoints;  // he can get more while the panel is open
};
