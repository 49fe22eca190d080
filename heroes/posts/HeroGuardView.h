/*
 * Lets the player choose heroes as guards: it shows one area's guards and effects, then takes a
 * pressed post, the hero chosen for it and the outcome as a bool.
 */
#pragma once
// The four areas that heroes guard, the posts of one, and what its guards give.

#include "heroes/core/posts/HeroGuardHandler.h"
#include "ui/bars/UIActionBarBaseView.h"

class ItemPresenter;

class HeroGuardView : public UIActionBarBaseView {
public:
    static void Open();
    void OnCLickedHelpItem() override;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowDepartmentInfo(EnumHeroGuradArea area);
    void OnPost(const Ref<HeroCardInfo>& guard);
    void OnLockedPost();
    void OnHeroChosen(Ref<HeroCardInfo> old, Ref<HeroCardInfo> chosen);
    void OnGuardResponse(bool isDone);

    // Made together with the view, so each opened view has a handler of its own.
    Ref<HeroGuardHandler> mGuardHandler = Make<HeroGuardHandler>();
    RefList<ItemPresenter> mGuards;
    Ref<Node> mTabs, mEmptyHint;
    Ref<StyledText> mAreaTitle;
    Ref<TableView> mEffects;
};
