/*
 * Carries an exchange of growth from the server's terms to the confirmed switch and its preview.
 * The page asks its activity for the terms and keeps the panel hidden until they arrive; from then
 * on every refresh hands the panel the terms and whether both places are filled. A press on a
 * switch button passes the panel's checks and a confirmation before the page's own OnSwitch runs.
 * When the activity reports the switch, the effect plays at both places, and the places are drawn
 * anew only after a delay. The panel judges by its copy of the terms, so it must be shown again
 * after each change.
 */
#include "activities/common/stores/SwitchPlaces.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/views/ItemViewParts.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/effects/ImageExtension.h"

// ---- the terms ----

// Unlike std::clamp, fmin also replaces a NaN.
double SwitchTerms::RateIn(const SFSObject& data, const char* key) {
    // A stated 120 becomes 100 and -5 becomes 0. A NaN ends as 100, since fmin returns the operand
    // that is a number.
    return data.ContainsKey(key) ? std::fmax(0, std::fmin(data.GetData(key).ToDouble(), 100)) : CommonRate;
}

void SwitchTerms::ParseFrom(const SFSObject& data) {
    const auto price = [&](const char* id, const char* count, const char* gold) {
        return ItemPrice{NumberOrZero(data.EnsureGetUtfString(id)), data.EnsureGetInt(count), data.EnsureGetInt(gold)};
    };
    // "p": in part, "c": completely.
    Common = {price("p_id", "p_n", "p_g_n"), RateIn(data, "p")};
    // The whole offer is replaced, so its rate goes back to the default of 100; the server's rate
    // is read for the common offer only.
    Perfect = {price("c_id", "c_n", "c_g_n")};
    data.Take("t", LeftTime).Take("a", TotalTime);
}

// Gold is set to the balance that the reply states, not reduced by the price, so booking the same
// reply twice does no harm. A balance of 0 is valid, which is why -1 stands for a missing one. An
// empty reply books nothing.
void SwitchTerms::BookPrice(const SFSObject& paid) {
    if (!paid) return;
    int64_t goldLeft = -1;  // he hasn't paid with gold: live servers may send this, too
    paid.Take("item_count_l", goldLeft);
    if (goldLeft >= 0) Me().Gold.SetValue(goldLeft);
    // An item is booked only if its id is a number and the reply has a count; otherwise the bag
    // stays as it is.
    if (const auto id = ParseNumber<int32_t>(paid.EnsureGetUtfString("item_id")); id && paid.ContainsKey("item_count"))
        Bag().UpdateItemCount(*id, paid.EnsureGetInt("item_count"));
}

// ---- the panel ----

namespace {

// The places of the two offers in the panel.
enum { CommonOffer, PerfectOffer, OfferCount };
int32_t PlaceOfOffer(bool isPerfect) { return isPerfect ? PerfectOffer : CommonOffer; }

}  // namespace

// The template numbers its nodes in the order of the offers, so one index fits mTips, mPreviews,
// mSwitches and Texts.Offers.
void SwitchPanel::OnBind(Binder& node) {
    node("Way{0}/mLblTip", mTips, OfferCount);
    node("Way{0}/mBtnPreview", mPreviews, OfferCount, [this](int offer) { OnPreview(offer == PerfectOffer); });
    node("mLblTip", mTip)("Bottom/mLblUsedUp", mUsedUp);
    node("Bottom/mBtnSwitch{0}", mSwitches, OfferCount, [this](int offer) { OnButton(offer == PerfectOffer); });
}

// Keeps copies for OnButton, which runs later. With a total of 5 and 2 left, the tip reads 3/5;
// with a total of 0 there is no limit and the tip is empty.
void SwitchPanel::Show(const SwitchTerms& terms, bool areBothChosen) {
    mTerms = terms;
    mAreBothChosen = areBothChosen;
    const bool isOver = terms.IsUsedUp() && !Texts.UsedUp.empty();
    for (const int32_t place : {CommonOffer, PerfectOffer}) {
        const SwitchTerms::Offer& offer = terms.Of(place == PerfectOffer);
        mTips[place]->SetText(Lang::GetString(Texts.Offers[place], Format(Texts.Rate, offer.Rate)));
        mPreviews[place]->SetInteractable(areBothChosen);
        mSwitches[place]->SetPrice(offer.Price);
        mSwitches[place]->SetActive(!isOver);
        // Gray is only a look here: a press still reaches OnButton, which tells him that a choice
        // is missing.
        ImageExtension::SetGrayForUI(mSwitches[place]->Button()->StyleButton(), !areBothChosen || terms.IsUsedUp());
    }
    mUsedUp->SetActive(isOver);
    if (isOver) mUsedUp->SetText(Lang::GetString(Texts.UsedUp));
    // "Exchanges: {0}/{1}"
    mTip->SetText(terms.TotalTime > 0
                      ? Lang::GetString("Growth_exchange_9", terms.TotalTime - terms.LeftTime, terms.TotalTime)
                      : "");
}

// The order matters. WouldChange may look into both chosen things, so the check that both are
// there comes first. The price comes last, so that he isn't held up over the cost of an exchange
// that changes nothing. MaySwitch may be unset, but WouldChange must be set before a button can be
// pressed.
void SwitchPanel::OnButton(bool isPerfect) {
    if (!mAreBothChosen) return ToastOf(Texts.Missing);
    if (MaySwitch && !MaySwitch()) return;
    if (!WouldChange(isPerfect)) return ToastOf("switch_no_change");
    if (!mSwitches[PlaceOfOffer(isPerfect)]->CheckPrice()) return;
    const ItemPrice& price = mTerms.Of(isPerfect).Price;
    // Without an item the price is in gold, and the question names the amount of gold instead.
    const Ptr<ItemInfo> item = price.Item();
    // "Exchange in full for {0} {1}?", "Exchange in part for {0} {1}?"
    UIManager::CreateConfirmAlert(Lang::GetString(isPerfect ? "Growth_exchange_8" : "Growth_exchange_6",
                                                  item ? Format("{0} x", price.Count) : NumberText(price.Gold, "N0"),
                                                  item ? item->Name() : Lang::GetString(Lang::Gold)),
                                  {this, [this, isPerfect] { OnSwitch(isPerfect); }});
}

// ---- the page ----

SwitchPageFrame::SwitchPageFrame(Ref<SwitchActivity> activity) : mSwitchActivity(std::move(activity)) {}

void SwitchPageFrame::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mSwitch", mSwitch)("Places/Place{0}/Effect", mEffects, 2);
    node("Places/Place{0}/mBtnSelect", mButtons, 2, [this](int place) { OnPlace(place); });
}

// The panel's callbacks are set before anything can be pressed, and the subscriptions stand before
// the request goes out, so its reply can't be missed.
void SwitchPageFrame::OnInitializeComponent() {
    mTime->SetGameActivity(mSwitchActivity);
    mSwitch->OnPreview = {this, [this](bool isPerfect) { OnPreview(isPerfect); }};
    const auto onSwitch = [this](bool isPerfect) {
        if (AreBothChosen()) OnSwitch(isPerfect);  // one may have been lost while he was asked
    };
    mSwitch->OnSwitch = {this, onSwitch};
    mSwitch->WouldChange = {this, [this](bool isPerfect) { return WouldChange(isPerfect); }};
    const auto onTerms = [this] {
        mSwitch->SetActive(true);
        RefreshView();
    };
    mSwitchActivity->TermsChanged.Subscribe({this, onTerms}).AddTo(Disposables());
    mSwitchActivity->Switched.Subscribe({this, &SwitchPageFrame::OnSwitched}).AddTo(Disposables());
    // Draws the places right away, as they don't have to wait for the terms.
    RefreshView();
    // This must come before the request: if the terms came at once, hiding afterwards would undo
    // what onTerms has shown.
    mSwitch->SetActive(false);  // its prices aren't known yet
    mSwitchActivity->SendGetInfoCommand();
}

void SwitchPageFrame::RefreshView() {
    ShowPlaces();
    mSwitch->Show(mSwitchActivity->Terms, AreBothChosen());
}

// The places keep their old values while the effect plays; only the panel is brought up to date
// here.
void SwitchPageFrame::OnSwitched() {
    constexpr float seconds = 1;
    for (const Ref<Node>& node : mEffects)
        CreateRemoteEffect(AssetBundleLocator::CreateWithFix("Effects_remote/res.assetbundle"), mEffect, node, seconds);
    mSwitch->Show(mSwitchActivity->Terms, AreBothChosen());  // at once: this may have been his last exchange
    // Assigning disposes of a timer that still runs, so after a second switch the wait starts
    // again.
    mOutcome = Timer::After(mSecondsToOutcome, {this, &SwitchPageFrame::RefreshView});
}

// ---- the preview ----

namespace {

class SwitchPreviewRow : public UIItem {
public:
    void Binding(const SwitchPreview::Change& change) {
        mName->SetText(change.Name);
        mNow->SetText(Format("{0:N0}", change.Now));
        mAfter->SetText(Format("{0:N0}", change.After));
        // 60 to 8 shows the reducing arrow, 10 to 48 the adding one. Equal values also get the
        // adding sprite, but it is hidden.
        mArrow->SetActive(change.Now != change.After);
        mArrow->SetSprite(SpriteCollectionManager::GetSprite(change.After < change.Now ? "hero_switch_reduce_arrow"
                                                                                       : "hero_switch_add_arrow"));
    }

private:
    void OnBind(Binder& node) override {
        node("mLblName", mName)("mLblNow", mNow)("mLblAfter", mAfter)("mArrow", mArrow);
    }

    Ref<StyledText> mName, mNow, mAfter;
    Ref<AdvancedImage> mArrow;
};

class SwitchPreviewSide : public UIItem {
public:
    // ShowCard is called unchecked, so each side must bring one.
    void Binding(const SwitchPreview::Side& side) {
        side.ShowCard(*this, mCard);
        ShowItems<SwitchPreviewRow>(mRows, side.Changes);
    }

private:
    void OnBind(Binder& node) override { node("mCard", mCard)("mRows", mRows); }

    Ref<Node> mCard, mRows;
};

}  // namespace

void SwitchPreview::OnBind(Binder& node) { node("Title/txt_Title", mTitle)("Content/mSides", mSides); }

void SwitchPreview::Open(bool isPerfect, const std::vector<Side>& sides) {
    const auto preview = OpenAlert<SwitchPreview>();
    preview->Alert()->SetClickBGClose(true);
    // "Full exchange", "Exchange"
    preview->mTitle->SetText(Lang::GetString(isPerfect ? "Growth_exchange_7" : "Growth_exchange_5"));
    preview->ShowItems<SwitchPreviewSide>(preview->mSides, sides);
}

// A single differing value on either side is enough. Sides without any changes count as unchanged,
// and the panel then refuses the switch.
bool SwitchPreview::ShowsChange(const std::vector<Side>& sides) {
    return std::ranges::any_of(sides, [](const Side& side) {
        return std::ranges::any_of(side.Changes, [](const Change& change) { return change.Now != change.After; });
    });
}
