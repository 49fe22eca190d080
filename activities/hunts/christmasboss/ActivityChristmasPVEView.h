#pragma once
// The page of the Christmas boss, with tabs for the boss, the exchange of his coins and the achievements.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ExchangeRow;

namespace ChristmasPve {

class ActivityChristmasPVECallMonster;
class ChristmasPveActivity;
struct GiftsModel;

class ActivityChristmasPVEView : public UIItem {
public:
    ActivityChristmasPVEView();
    void ShowViewInCentralizedShop();  // shows only the exchange

private:
    enum Tab { BossInfo, Recharge, Achievement };  // Recharge: the exchange

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t tab);
    void ShowGifts();
    void ShowGift(ExchangeRow& row, const Ref<GiftsModel>& gift);
    void AskHowMany(const GiftsModel& gift, Vector3 place);
    void ShowAchievements();
    void ShowRedPoints();
    void OnClickAchievementBox();

    const Ref<ChristmasPveActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<ActivityChristmasPVECallMonster> mBoss;
    Ref<Node> mBossPart, mFinalPart;
    Ref<TableView> mGifts, mAchievements;
    Ref<Slider> mFinalProgress;
    Ref<StyledText> mFinalProgressText;
};

}  // namespace ChristmasPve
