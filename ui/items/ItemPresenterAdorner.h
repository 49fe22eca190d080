#pragma once
// The information about a card: in the tip that a tap on it opens, and under its row in the bag.

#include "ui/alerts/TipDialogs.h"
#include "ui/items/ItemPresenter.h"

enum class EnumItemPresenterAdornerCategory {
    None = 0,
    BagItemInfo = 1,
    SimpleItemPresenterInfo = 2,
    HeroSkillInfo = 3  // shows nothing: skills have an alert of their own, HeroSkillInfoAlert
};

// What an adorner shows beside a presenter's card: each is a UIItem, too.
class IAdornerContextView {
public:
    virtual ~IAdornerContextView() = default;
    virtual void SetContext(const Ref<ItemPresenterInfo>& target) = 0;
    virtual void ShowHandOnUseBtn() {}

    static Ref<UIItem> MakeFor(EnumItemPresenterAdornerCategory category);  // in city/items/cards/PresenterCards.cpp
};

class ItemPresenterAdorner : public UIItem {
public:
    // As UIManager::CreateSimpleAdorner, which all callers use.
    static void CreateAdorner(Ptr<ItemPresenter> target, EnumItemPresenterAdornerCategory category);

    // These two can be called in any order.
    void SetTarget(Ptr<ItemPresenter> target) { SetTargetContext(target->GetContext()); }
    void SetTargetContext(const Ref<ItemPresenterInfo>& info);
    void SetAdornerCategory(EnumItemPresenterAdornerCategory category);
    void ShowHand();  // the tutorial's, on the button that uses it

private:
    void ShowTarget();

    Ref<UIItem> mContextView;
    Ref<ItemPresenterInfo> mTargetContext;
};

// Its card, name and description, and where it is configured a link to its drop rates.
class SimpleAdornerItemPresenterInfo : public CommonObjectTipView, public IAdornerContextView {
public:
    void SetContext(const Ref<ItemPresenterInfo>& target) override;

protected:
    void OnBind(Binder& node) override;

private:
    void OnRateInfoClick();

    Ref<StyledText> mRatesLink;
    Ref<ItemPresenter> mPresenter;
};

// The link under a thing's description.
namespace RateInfoLink {
bool HasRates(int32_t itemId);
void Show(Ptr<StyledText> label, int32_t itemId);  // hidden for one without an article
void Open(int32_t itemId);
}  // namespace RateInfoLink
