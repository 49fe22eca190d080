#pragma once
// A plane's tree of research, and the training that earns its points.

#include "airforce/views/PlaneItems.h"
#include "ui/bars/UIActionBarBaseView.h"

struct AirforceTechCellRefreshMsg {};  // a research has a new level, which may unlock others

// One line of a tree, with the links that lead on from it.
class AirforceTechLineCell : public UIItem {
public:
    void SetData(const AfTechLineInfo& line, bool isTrial = false);

private:
    void UpdateLinks();

    RefList<AfScienceModel> mSciences;
    Ref<Node> mForm;  // the part of the template that has places for this line
};

class AirforceTechView : public UIActionBarBaseView {
public:
    static void Open(int32_t airplaneId, bool isTrial = false);  // isTrial: he can't change anything
    static bool CanTrain();

private:
    void OnBind(Binder& node) override;
    void OnCreateProvider() override;
    void OnCLickedResetItem() override;
    void SetData(int32_t airplaneId, bool isTrial);
    void ShowTraining();
    void ResetResearch();

    int32_t mPlaneId = -1;
    bool mIsTrial = false;
    Ref<StyledText> mTrainingPoints, mTrainingsLeft;
    Ref<StyledButton> mTrainButton;
    Ref<Node> mContent, mRedDot, mBuyButton;
};
