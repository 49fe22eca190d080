#include "activities/stores/pointdiscount/PointDiscountSeasonView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/pointdiscount/PointDiscountSeasonActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"

namespace PointDiscountSeason {

PointDiscountSeasonView::PointDiscountSeasonView() : mActivity(GetActivity<PointDiscountSeasonActivity>()) {}

void PointDiscountSeasonView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mTopNode/mCurPointLb", mPoints)("HotImage/mDiscountLb", mDiscounts);
    node("Bottom/mDiscountRuleNode", [this] { GameHelpSpec::ShowHelpTips(mActivity->Rules()); });
    node("Bottom/mPayBtn", [] { Systems().IAP()->ShowIAPShopViewOfRecommendGift(); });
}

void PointDiscountSeasonView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    const auto showPoints = [this](int32_t points) {
        mPoints->SetText(Lang::GetString(Lang::ScoreBefore) + std::to_string(points));
    };
    mActivity->Info.CurPoint.Subscribe({this, showPoints}).AddTo(Disposables());
    std::string lines;
    // "Purchase at {0}: {1:N0} {1:point|points}"
    for (const auto& [product, points] : mActivity->Info.ProductIdPointDic)
        lines += Lang::GetString("Ganenhuikui_1", IAPDataProvider::GetDisplayPrice(product), points) + "\n";
    mDiscounts->SetText(lines);
}

}  // namespace PointDiscountSeason
