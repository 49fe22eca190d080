/*
 * Fills the event's page from the activity's Info: the time left, the points he has, and a row for
 * each product with its price and the points it earns. The points label follows CurPoint, while
 * the rows are built once, when the page is set up. The two buttons lead to the rules and to the
 * shop, where the points are spent.
 */
#include "activities/stores/pointdiscount/PointDiscountSeasonView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/pointdiscount/PointDiscountSeasonActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"

namespace PointDiscountSeason {

namespace {

// What a purchase earns.
class PointDiscountRow : public UIItem {
public:
    void Binding(const std::string& text) { mText->SetText(text); }

private:
    void OnBind(Binder& node) override { node("mText", mText); }

    Ref<StyledText> mText;
};

}  // namespace

PointDiscountSeasonView::PointDiscountSeasonView() : mActivity(GetActivity<PointDiscountSeasonActivity>()) {}

void PointDiscountSeasonView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mTopNode/mCurPointLb", mPoints)("HotImage/Prices/mDiscountLb", mPurchases);
    node("Bottom/mDiscountRuleNode", [this] { GameHelpSpec::ShowHelpTips(mActivity->Rules()); });
    node("Bottom/mPayBtn", [] { Systems().IAP()->ShowIAPShopViewOfRecommendGift(); });
}

void PointDiscountSeasonView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    const auto showPoints = [this](int32_t points) {
        mPoints->SetText(Lang::GetString(Lang::ScoreBefore) + std::to_string(points));
    };
    // The subscription also supplies the first text, since nothing else sets this label. It goes
    // into Disposables() because the callback uses this page.
    mActivity->Info.CurPoint.Subscribe({this, showPoints}).AddTo(Disposables());
    std::vector<std::string> purchases;
    // "Purchase at {0}: {1:N0} {1:point|points}"
    for (const auto& [product, points] : mActivity->Info.ProductIdPointDic)
        purchases.push_back(Lang::GetString("Ganenhuikui_1", IAPDataProvider::GetDisplayPrice(product), points));
    ShowRows<PointDiscountRow>(mPurchases, purchases);
}

}  // namespace PointDiscountSeason
