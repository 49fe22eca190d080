/*
 * Opens a tip for a thing and fills it with a view made for the wanted category. The alert keeps
 * the thing and the view apart: either may be set first or changed later, and ShowTarget fills the
 * view once both are there. The simple tip below shows the thing's picture, name, description and
 * a link to its rates.
 */
#include "ui/items/ItemPresenterAdorner.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/specs/RewardSpec.h"
#include "city/resources/ResourceModel.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/core/UIManager.h"
#include "ui/style/StyledText.h"

void ItemPresenterAdorner::CreateAdorner(Ptr<ItemPresenter> target, EnumItemPresenterAdornerCategory category) {
    UIManager::CreateSimpleAdorner(target->GetContext(), category);
}

Ref<ItemPresenterAdorner> UIManager::CreateSimpleAdorner(const Ref<ItemPresenterInfo>& itemPresenterInfo,
                                                         EnumItemPresenterAdornerCategory category) {
    Ref<ItemPresenterAdorner> adorner = OpenAlert<ItemPresenterAdorner>();
    adorner->SetTargetContext(itemPresenterInfo);
    adorner->SetAdornerCategory(category);
    return adorner;
}

void ItemPresenterAdorner::SetTargetContext(const Ref<ItemPresenterInfo>& info) {
    mTargetContext = info;
    ShowTarget();
}

void ItemPresenterAdorner::SetAdornerCategory(EnumItemPresenterAdornerCategory category) {
    // The former view is destroyed before its successor is made, while the thing is kept, so
    // changing the category shows the same thing in another view.
    if (mContextView) DestoryItem(mContextView);
    mContextView = IAdornerContextView::MakeFor(category);
    // The view joins the alert before ShowTarget hands it the thing. A category without a view
    // leaves the alert without contents.
    if (mContextView) AddSubItemInstanceToNode(mContextView, Root());
    ShowTarget();
}

void ItemPresenterAdorner::ShowTarget() {
    if (mContextView && mTargetContext) dynamic_cast<IAdornerContextView&>(*mContextView).SetContext(mTargetContext);
}

void ItemPresenterAdorner::ShowHand() {
    if (mContextView) dynamic_cast<IAdornerContextView&>(*mContextView).ShowHandOnUseBtn();
}

// ---- the tip ----

namespace {

// Things without a text of their own show how much he has (resources) or gets.
std::string DescriptionOf(const ItemPresenterInfo& info) {
    // The thing's own text wins. Otherwise a resource tells the stock, and other things tell their
    // count: 5 gives the "reward_to_get" text with 5, while 0 gives an empty description.
    if (!info.Desc().empty()) return info.Desc();
    const EnumWorldResourceType resource = RewardSpec::GetWorldResTypeByRewardType(info.RewardType);
    if (resource == EnumWorldResourceType::NotResource)
        return info.Count.Value() > 0 ? Lang::GetString("reward_to_get", info.Count.Value()) : "";
    return Lang::GetString("resource_in_stock", NumberText(Resources().GetCurResourceByType(resource), "N0"));
}

}  // namespace

void SimpleAdornerItemPresenterInfo::OnBind(Binder& node) {
    CommonObjectTipView::OnBind(node);
    node("AlertViewContentTemplate/Content/m_lblRateInfo", mRatesLink,
         &SimpleAdornerItemPresenterInfo::OnRateInfoClick);
}

void SimpleAdornerItemPresenterInfo::SetContext(const Ref<ItemPresenterInfo>& target) {
    // Made at the first thing and used again for later ones.
    if (!mPresenter) mPresenter = AddSubitemToNode<ItemPresenter>(IconNode());
    mPresenter->SetContext(target, EnumPresenterStyle::NormalStyle);
    mPresenter->SetSize({120, 120});
    // The picture is only an illustration here; left on, it would answer taps with its card's own
    // default.
    mPresenter->SetClickActive(false);
    ShowView(target->Name(), DescriptionOf(*target));
    RateInfoLink::Show(mRatesLink, target->Id);
}

// Reads the thing back from the presenter, so the link depends on SetContext having run.
void SimpleAdornerItemPresenterInfo::OnRateInfoClick() { RateInfoLink::Open(mPresenter->GetContext()->Id); }
