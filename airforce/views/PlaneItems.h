#pragma once
// Parts for the planes' windows and for other features.

#include "airforce/core/AirplaneInfo.h"
#include "ui/core/UIObject.h"

class ModelImage;
class NeedItemPresenter;

// A plane's model, in the middle of its parent.
class AirplaneModel_0 : public UIItem {
public:
    void UpdateView(const Ref<AirplaneInfo>& plane) { UpdateView(plane->Config.ConfigLine); }
    void UpdateView(Ptr<const Air_Force_PlaneConfigLine> config);
    void Clean();
    void EndBinding() override { Clean(); }

private:
    void OnBind(Binder& node) override;

    Ref<ModelImage> mPicture;
    int32_t mShownPlaneId = -1;
};

// A plane on its platform, with its power. Bind it over an `airplanestage`.
class AirplaneStage : public UIItem {
public:
    void SetData(const Ref<AirplaneInfo>& plane);

private:
    void OnBind(Binder& node) override;

    Ref<AirplaneModel_0> mModel;
    Ref<StyledText> mPower;
};

// A plane on its platform, with its current state. Its template is an `airplanecard`, or extends one.
class AirplaneCard : public UIItem {
public:
    void Binding(const Ref<AirplaneInfo>& plane);

protected:
    void OnBind(Binder& node) override;
    virtual void OnClickAirplane() = 0;
    bool IsOwned() const;

    Ref<AirplaneInfo> mPlane;
    Ref<Node> mStatePart;

private:
    void UpdateAirState();

    Ref<AirplaneModel_0> mAirplaneModel;
    Ref<UIHotImage> mBackground, mStateIcon;
    Ref<StyledText> mName, mState;
};

// A plane's current level and stars. Bind it over an `airplanerank`.
class AirplaneRank : public UIItem {
public:
    void SetData(const Ref<AirplaneInfo>& plane);

private:
    void OnBind(Binder& node) override;

    Ref<UIHotImage> mLevelBackground;
    Ref<StyledText> mLevel;
    RefList<UIHotImage> mStars;
};

// The items of a price. Bind it over a row.
class NeedItemList : public UIItem {
public:
    void SetCost(std::string_view needItem);  // "item:count|item:count"
    bool IsFull() const;
    std::vector<int32_t> ItemIds() const;

private:
    std::vector<std::pair<int32_t, int32_t>> mCosts;
};

// A title over a part of the plane's window.
class AirplaneInfoPanel : public UIItem {
public:
    AirplaneInfoPanel() { SetAsset("airplanesystem/prefab/airplaneinfopanel.assetbundle"); }

protected:
    void OnBind(Binder& node) override;
    virtual void OnClickClue() {}
    void SetTitle(const std::string& title);
    Ptr<Node> NodeCenter() const { return mCenter; }

    Ref<Node> mClueButton;  // hidden at first

private:
    Ref<StyledText> mTitle;
    Ref<Node> mCenter;
};

// A research with its name and level. Without an action a tap opens its alert.
class AirplaneSkillCell : public UIItem {
public:
    void SetData(const Ref<AfScienceModel>& model, Callback<Ref<AfScienceModel>> clickAction = nullptr);
    void Binding(const Ref<AfScienceModel>& model) { SetData(model); }

protected:
    void OnBind(Binder& node) override;
    virtual void UpdateUI();

    Ref<AfScienceModel> mScience;
    Ref<UIHotImage> mIcon;

private:
    Ref<StyledText> mScienceLevel, mScienceName, mDescription;
    Ref<Node> mLock;
    Callback<Ref<AfScienceModel>> mOnClicked;
    SerialDisposable mScienceSubscription;
};

// All skills of a plane, or that it has none.
class AirplaneSkillPanel : public AirplaneInfoPanel {
public:
    AirplaneSkillPanel() { SetAsset("airplanesystem/prefab/airplaneskillpanel.assetbundle"); }
    void SetData(const AirplaneInfo& plane, const Callback<Ref<AfScienceModel>>& clickAction);
};
