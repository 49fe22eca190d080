/*
 * Heroes, a plane and armies are edited here as three separate UI items over one shared
 * FormationContext, which each receives through InitWithContext. Since that state is common, a
 * change made in one part can alter what another must show: a hero, for example, raises the number
 * of soldiers that may march.
 */
#pragma once
// The three parts of the march screen. Each changes the formation, notifies it, and shows the result.

#include "ui/core/UIObject.h"

class AirplaneInfo;
class FormationContext;
class HeroCardInfo;
class ItemPresenter;
class UIActionBarBaseView;

class FormationPartHero : public UIItem {
public:
    void InitWithContext(const Ref<FormationContext>& context, UIActionBarBaseView& ownerView);

private:
    void OnBind(Binder& node) override;
    void ShowSlots();
    void ClickHero(int32_t slot);
    void PutHero(int32_t slot, const Ref<HeroCardInfo>& hero);
    void TakeOutHero(int32_t slot);
    void ShowAttributes();

    Ref<FormationContext> mFormationContext;
    // Starts as null and is supplied by InitWithContext, so code that uses it must run after that
    // call.
    UIActionBarBaseView* mOwnerView = nullptr;  // it owns this
    Ref<Node> mSlots;
    RefList<ItemPresenter> mHeroCards;  // the open slots, then the locked ones
};

class FormationPartPlane : public UIItem {
public:
    void InitWithContext(const Ref<FormationContext>& context);

private:
    void OnBind(Binder& node) override;
    void ShowPlane(const Ref<AirplaneInfo>& plane);
    void ClickChange();
    void SetPlane(const Ref<AirplaneInfo>& plane);

    Ref<FormationContext> mFormationContext;
    Ref<Node> mPlanePart, mNoPlanePart, mTrialMark, mAttributesButton;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName, mPower;
};

class FormationPartArmy : public UIItem {
public:
    void InitWithContext(const Ref<FormationContext>& context);
    bool HasSoldiers() const { return mHasSoldiers; }  // any that he can choose

private:
    void OnBind(Binder& node) override;
    void ShowArmies();
    void OnTroopsFree(int32_t count);

    bool mHasSoldiers = false;
    // Holds one subscription at a time: setting a new one disposes the one before, so that
    // repeated subscribing does not pile up handlers.
    SerialDisposable mNewOffer;
    Ref<FormationContext> mFormationContext;
    Ref<Node> mNoForce;
    Ref<StyledText> mNoForceText;
    Ref<TableView> mArmies;
};
