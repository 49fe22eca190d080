#pragma once
// The recruiting: a page for each pool of heroes, and where they are open, tabs for those of robots and planes.

#include "heroes/recruit/RecruitController.h"
#include "ui/bars/UIActionBarBaseView.h"

class HeroRecruitAnimationController;
class HeroRecruitContext;
enum class EnumHeroRecruitType;

class HeroRecruitView : public UIActionBarBaseView {
public:
    static void Open();
    void ScrollTo(EnumHeroRecruitType pool);

    Ref<HeroRecruitAnimationController> RecruitAnimationController;

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnResume() override;
    void OnUnloaded() override;

    // ---- heroes ----
    void ShowHeroPools();
    void Redraw();

    // ---- robots and planes ----
    using Pool = Ref<RecruitIntegrateModel>;
    void ShowTypeTabs();
    void OnType(int32_t index);
    void AskForItemPools();
    void ShowItemPools(const RefList<RecruitIntegrateModel>& pools);
    void OnRecruitBtnClicked(const Pool& pool, bool isTen, EnumRecruitPayType payType);
    void SendRecruitIntegrateCmd(const Pool& pool, bool isTen, EnumRecruitPayType payType);
    void ShowItemResult(const Pool& pool, bool isTen, const ItemPresenterInfoList& won);

    std::optional<EnumHeroRecruitType> mAwaitedPool;  // to be scrolled to when the server has told of it
    RefList<HeroRecruitContext> mContexts;  // also those of pools that have been replaced: they may wait for a reply
    Ref<TableView> mHeroPools, mItemPools;
    Ref<StyledTabView> mTabs;
    Ref<Node> mHeroRedDot, mRobotRedDot, mPlaneRedDot, mJapanLaw;
};
