/*
 * Supplies the parts that windows use to show a pack: its texts, poster, sale countdown, contents
 * row, badge and buy area. Most of them just draw what the pack holds. The buy area keeps state:
 * SetPack stores the pack and follows its claim, and Refresh then draws price, discount and event
 * buttons afresh. Refresh is also the callback for the end of a discount and for the event
 * commands, so the buttons are worked out again from current data each time.
 */
#include "progression/purchases/views/PackParts.h"

#include "app/localization/LocalizationService.h"
#include "app/specs/ResourceSpec.h"
#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/buildings/BuildingSystem.h"
#include "config/general/PresentationTables.h"
#include "engine/text/Parse.h"
#include "progression/purchases/IAPConvertSpec.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemPresenter.h"

namespace PackTexts = GoldExchangeAdvancedCellHelper;

// ---- texts ----

std::string PackTexts::GetResourceDescription(const GoldExchangeItem& pack) {
    const ExchangeName& name = pack.IapName;
    // The second resource needs both its name and its count; if either is missing, the first one
    // is tried. A pack with neither gives an empty text, by which ShowHighlight knows to hide the
    // label.
    if (!name.Resource2.empty() && !name.Count2.empty())
        return Lang::GetString(name.Resource2,
                               ResourcePresentSpec::GetFormattedResourceString(NumberOrZero<double>(name.Count2)));
    return name.Resource.empty() ? "" : Lang::GetString(name.Resource, name.Count);
}

std::string PackTexts::GetDiscountInfoText(const std::string& discount) {
    const bool isChinese = LocalizationService::Instance().IsChinese();  // which names the tenths that are left to pay
    return Lang::GetString(Lang::PercentOff, isChinese ? discount : IAPConvertSpec::CovertToDisplayDiscount(discount));
}

std::string PackTexts::GetFreeGiftText(const GoldExchangeItem& pack) {
    return pack.IsFreeGift ? Lang::GetString(Lang::Free) : Lang::GetString("TradingLine_Buy");
}

bool PackTexts::IsFreeExchangeTipsShow(const GoldExchangeItem& pack) { return pack.IsFreeAtHisLevel(); }

std::string PackTexts::PriceOf(const GoldExchangeItem& pack) {
    const std::string price = pack.DisplayDollarDiscount();
    return price.empty() ? pack.DisplayDollar() : price;
}

bool PackTexts::CanBeClaimedNow(const GoldExchangeItem& pack) {
    const FreeExchangeInfo* info = Systems().IAP()->DataProvider.GetFreeExchangeInfo(pack.Id);
    // A pack without claim info passes. With info, both conditions must hold: if Level is 10, a
    // base at level 9 is refused even while claims are left.
    return !info || (BaseLevel() >= info->Level && info->IsLeft());
}

void ShowPoster(const Ref<UIHotImage>& poster, const GoldExchangeItem& pack) {
    poster->SetHotImageId("");
    poster->SetHotImageId(pack.PopupImg.PosterName);
}

void ShowHighlight(const Ref<StyledText>& label, const GoldExchangeItem& pack) {
    const std::string highlight = PackTexts::GetResourceDescription(pack);
    label->SetText(highlight);
    label->SetActive(!highlight.empty());
}

void CountSaleDown(Ptr<Node> node, const Ref<CountdownLabel>& label, const GoldExchangeItem& pack) {
    // Zero stands for no end, both for limited free packs and for those whose own end isn't above
    // zero.
    const int64_t end = pack.IsFreeGift && pack.IsFreeGiftLimit ? 0 : pack.CountdownEnd();
    node->SetActive(end > 0);
    // The label may still be counting for the pack shown before. Without this, a pack that has no
    // end would keep the old countdown, which would send the player to the main screen when it ran
    // out.
    label->Stop();
    label->Write = &TimeSpec::SecondsToTimeString;
    if (end > 0) label->Until(end, [] { UIManager::BackToUIMain(); });
}

// ---- a thing in it ----

void GoldExchangeItemInfoCell::OnBind(Binder& node) {
    node("m_iconNode", mIcon)("m_nameLabel", mName)("m_itemRtImg", mExtraMark)("m_numLabel", mCount);
}

void GoldExchangeItemInfoCell::Binding(const Ref<ItemPresenterInfo>& data) {
    constexpr float side = 48;
    mIcon->SetContext(data, EnumPresenterStyle::BorderIconOnlyStyle);
    mIcon->SetContextScaleSize({side, side});
    mName->SetText(data->Name());
    const std::string count = NumberText(data->Count.Value(), "N0");
    // The multiple is written out and not multiplied in: a count of 500 with a multiple of 3 reads
    // "500*3". At zero or below only the count appears.
    mCount->SetText(data->Multiple > 0 ? Format("{0}*{1}", count, data->Multiple) : count);
    mExtraMark->SetActive(data->IsExtra);
    if (data->IsExtra) mExtraMark->SetHotImageId(std::string(Icon_CnConfig::GetSpriteName("IAP_qizhi_extra")));
}

// ---- its badge ----

void PackBadge::OnBind(Binder& node) {
    node("mDiscountNode", mTextPart)("mDiscountNode/mLblDiscount", mText)("m_newicon", mStamp);
}

namespace {

std::string BadgeText(const GoldExchangeItem& pack) {
    // A discount comes before a worth; the empty text of a pack with neither lets SetPack fall
    // back to the stamp.
    if (!pack.Discount.empty()) return PackTexts::GetDiscountInfoText(pack.Discount);
    return pack.Worth.empty() ? "" : Lang::GetString("discount_percent_desc", pack.Worth);
}

}  // namespace

void PackBadge::SetPack(const GoldExchangeItem& pack) {
    const std::string text = BadgeText(pack);
    mTextPart->SetActive(!text.empty());
    mText->SetText(text);
    // Text and stamp never show together: a pack with both a discount and a stamp shows the
    // discount alone.
    const bool showsStamp = text.empty() && pack.Stamp != EnumIconStamp::None;
    mStamp->SetActive(showsStamp);
    if (showsStamp) mStamp->SetHotImageId(IAPIconSpce::GetStampIcon(pack.Stamp));
}

// ---- where it is bought ----

void PackBuyArea::OnBind(Binder& node) {
    node("mLblDiscountCD", mDiscountTime)("Buttons", mButtons);
    // Wrapped in a lambda so that OnBuy is read at the tap. Its owner can then set or replace it
    // after the area is bound. The season's buy button below works the same way.
    node("Buttons/mBuyButton", mBuyButton, [this] { OnBuy(); });
    node("Buttons/mBuyButton/Widget/mBuyLabel", mCaption);
    node("Buttons/mBuyButton/Widget/m_newPriceLabel", mPrice);
    node("Buttons/mBuyButton/mLineDiscount", mCrossingOut)("Buttons/mBuyButton/NodeTips", mFreeDot);
    node("Buttons/mBuyButton/busyIndicator", mBusy);
    node("Buttons/mCExchangeButton", mExchangeButton, &PackBuyArea::OnClickExchange);
    node("mPointDiscountSeasonNode", mSeasonButtons);
    node("mPointDiscountSeasonNode/mReducedPriceBtn", mStepButton, &PackBuyArea::OnClickStep);
    node("mPointDiscountSeasonNode/mReducedPriceBtn/Widget/mReducedOrigionLb", mStepPoints);
    node("mPointDiscountSeasonNode/mReducedPriceBtn/Widget/mReducedPriceLb", mStepPrice);
    node("mPointDiscountSeasonNode/mPointBuyBtn", [this] { OnBuy(); });
    node("mPointDiscountSeasonNode/mPointBuyBtn/Widget/mPointPriceLb", mSeasonPrice);
}

void PackBuyArea::SetPack(const Ref<GoldExchangeItem>& pack) {
    mPack = pack;
    // Assigning to the SerialDisposable ends the former subscription, so the busy sign no longer
    // follows the pack shown before.
    mClaimSubscription = pack->IsClaiming.Subscribe({mBusy, &Node::SetActive});
    Refresh();
}

// Needs a pack from SetPack, since the calls below read mPack unchecked.
void PackBuyArea::Refresh() {
    const bool isReduced = Systems().IAP()->DiscountProvider.IsInDiscountData(*mPack);
    mDiscountTime->Stop();
    mDiscountTime->Root()->SetActive(isReduced);
    ShowPrice();
    // Must follow ShowPrice, because it replaces the caption written there and takes away the line
    // through a former price.
    if (isReduced) ShowDiscount();
    // Events change only packs of the Trigger type, and not while such a pack is already sold at a
    // discount.
    ShowEventButtons(mPack->Type == EnumIapType::Trigger && !isReduced);
}

// The discount season's buttons take the place of the usual one, and the Christmas event adds one to it.
void PackBuyArea::ShowEventButtons(bool canEventsChangeIt) {
    const bool hasFormerPrice = !mPack->FormerPrice().empty();
    const bool isForMembers =
        mPack->ResType == EnumIAPResType::MemberExchange || mPack->ResType == EnumIAPResType::MemeberExchangePopUp;
    const bool isLeftOut = IsInPopup ? isForMembers : hasFormerPrice;
    const bool isInSeason = canEventsChangeIt && IAPActivityDataAffectHandler::DiscountSeasonActOpen();
    // ShowSeasonStep stays last in this condition: it fills the season's buttons and stores the
    // step for OnClickStep, so it should run only for a pack that can have one.
    const bool hasSteps = isInSeason && !isLeftOut && ShowSeasonStep();
    mSeasonButtons->SetActive(hasSteps);
    mButtons->SetActive(!hasSteps);
    // The exchange is ruled out for the whole season, even for a pack that has no step in it.
    // Unlike the season's rule, this one leaves out both members' packs and those with a former
    // price, in a popup or not.
    const bool mayExchange = canEventsChangeIt && !isInSeason && !hasFormerPrice && !isForMembers;
    mExchangeButton->SetActive(mayExchange &&
                               IAPActivityDataAffectHandler::IsShowChristmasOverflowActExchangeEnter(mPack->ProductID));
}

void PackBuyArea::ShowPrice() {
    const IAPDataProvider& catalogue = Systems().IAP()->DataProvider;
    const std::string formerPrice = mPack->FormerPrice();
    // The pop-up sells a pack also when the shop's list has sold it out for the day.
    const bool isOpen = PackTexts::CanBeClaimedNow(*mPack) && (IsInPopup || !mPack->IsSoldOutToday());
    // Only the picture changes; a tap on a gray button still reaches OnBuy.
    mBuyButton->SetSprite(SpriteCollectionManager::GetSprite(isOpen ? "button_green" : "button_gray"));
    ShowCaption(formerPrice.empty() ? PackTexts::GetFreeGiftText(*mPack) : formerPrice, !formerPrice.empty());
    // Stays null for a pack without a claim limit or without info, and the label then takes the
    // price, which is hidden for a free gift.
    const FreeExchangeInfo* free = mPack->IsFreeGiftLimit ? catalogue.GetFreeExchangeInfo(mPack->Id) : nullptr;
    // CurNum is subtracted from the total: with TotalNum 5 and CurNum 2 the label ends in "3/5".
    mPrice->SetText(
        free ? Format("{0}{1}/{2}", Lang::GetString(161393), free->TotalNum - free->CurNum, free->TotalNum)  // "Left: "
             : PackTexts::PriceOf(*mPack));
    mPrice->SetActive(free || !mPack->IsFreeGift);
    mFreeDot->SetActive(PackTexts::IsFreeExchangeTipsShow(*mPack));
}

void PackBuyArea::ShowCaption(const std::string& caption, bool isCrossed) {
    mCaption->SetText(caption);
    mCrossingOut->SetActive(isCrossed);
}

// Sold as a cheaper product for a while; then it has its own price again.
void PackBuyArea::ShowDiscount() {
    const IAPDiscountDataProvider& discounts = Systems().IAP()->DiscountProvider;
    ShowCaption(Lang::GetString("new_goods_str1"), /*isCrossed=*/false);  // "Discount"
    mDiscountTime->Pattern = Lang::GetString("new_goods_str4");           // "Discount ends in {0}"
    mDiscountTime->Write = &TimeSpec::SecondsToTimeString;
    // Refresh as the callback brings back the usual caption and price and lets the event buttons
    // be considered again.
    mDiscountTime->Until(discounts.GetDiscountEndTime(*mPack), {this, &PackBuyArea::Refresh});
}

// Whether it can be made cheaper for points of the event.
bool PackBuyArea::ShowSeasonStep() {
    using enum IAPActivityDataAffectHandler::NextReducedProduct::StageOfPack;
    const auto next = IAPActivityDataAffectHandler::GetNextReducedProductInfo(*mPack);
    // Kept for OnClickStep, which sends its points and product. With no stage the caller hides the
    // season's buttons, so this step can't be tapped.
    mSeasonStep = next.Step;
    if (next.Stage == None) return false;
    mIsLowestPrice = next.Stage == IsLast;
    mStepPoints->SetActive(!mIsLowestPrice);
    mStepPoints->SetText(Lang::GetString(Lang::Points, next.Step.NeedPoint));
    // Graying only changes the look, which is why OnClickStep checks mIsLowestPrice itself.
    ImageExtension::SetGrayForChildren(mStepButton, mIsLowestPrice);
    mStepPrice->SetText(
        mIsLowestPrice ? Lang::GetString(166110)  // "Lowest price"
                       : Lang::GetString(166109, IAPDataProvider::GetDisplayPrice(next.Step.ProductId)));  // "Only {0}"
    // The buy button beside the step shows today's price, while the step button shows the next
    // one, so the player can compare them.
    mSeasonPrice->SetText(PackTexts::PriceOf(*mPack));
    return true;
}

void PackBuyArea::OnClickStep() {
    // At the lowest price there is no further step to pay for, so the tap does nothing. Otherwise
    // the values sent are those last drawn on the button, and Refresh then looks up the step that
    // follows.
    if (!mIsLowestPrice)
        IAPActivityDataAffectHandler::SendPointDiscountCommand(mSeasonStep.NeedPoint, mPack->Id, mSeasonStep.ProductId,
                                                               {this, &PackBuyArea::Refresh});
}

void PackBuyArea::OnClickExchange() {
    // With Refresh as the callback, the area asks again whether this pack should still have its
    // exchange button.
    IAPActivityDataAffectHandler::SendChristmasOverflowFeedBackExchangeCmd(mPack, {this, &PackBuyArea::Refresh});
}
