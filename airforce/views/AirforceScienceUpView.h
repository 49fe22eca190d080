#pragma once
// The alerts of the planes' research.

#include "airforce/core/fittings/AfScience.h"
#include "city/research/views/ScienceUpView.h"

// One research, of a plane or of the book, and what its next level needs.
class AirforceScienceUpView : public ScienceUpView {
public:
    static void Open(const Ref<AfScienceModel>& science, bool isTrial = false);
    void SetData(const Ref<AfScienceModel>& science);

protected:
    virtual void UpdateUI();

private:
    void OnClickResearchBtn() override;
    void OnClickMoreInfoBtn() override;
    bool IsOfTheBook() const;
    void UpdateScienceInfo();
    void UpdateConditionList();

    Ref<AfScienceModel> mPlaneScience;
    bool mIsTrial = false;
};

// Another player's research: shows only its effect.
class OtherAirforceScienceInfoView : public AirforceScienceUpView {
public:
    static void Open(const Ref<AfScienceModel>& science);

private:
    void UpdateUI() override;
};

// The points of a training or a reset. It closes by itself.
class AirforceTechTrainAni : public UIAlertBody {
public:
    static void Open(int32_t critical, int64_t points);

private:
    void OnBind(Binder& node) override;
    void SetData(int32_t critical, int64_t points);

    Ref<Node> mEffect;
    Ref<StyledText> mPoints, mLuckyHit;
};
