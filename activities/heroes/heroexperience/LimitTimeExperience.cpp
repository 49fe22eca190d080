#include "activities/heroes/heroexperience/LimitTimeExperience.h"

#include "activities/common/stores/PackButton.h"
#include "activities/heroes/heroexperience/LimitTimeExperienceViews.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/core/planes/OfferedPlanes.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSources.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "ui/core/UIManager.h"

namespace LimitTimeExperience {

ACTIVITY_MAKER(ActivityLimitTimeExperience, ActivityLimitTimeExperienceView)

namespace {

AfLimitTimeExperienceCtrl& TrialPlanes() { return Systems().Airforce()->AfLimitTimeExperienceCtrl; }

// A hero on offer, who isn't the player's yet.
Ref<LimitHeroCardInfo> ParseHero(const SFSObject& data) {
    const auto hero =
        Make<LimitHeroCardInfo>(data.EnsureGetUtfStringAsInt("specId", 0), EnumHeroDataSource::Experience);
    hero->ParseOnInit(data);
    data.Take("quality", hero->Qulity);
    return hero;
}

}  // namespace

// ---- an offer ----

Offer::Offer(Kind kind, const SFSObject& data) : OfferKind(kind) {
    constexpr int32_t minutesOfADay = 1440;
    if (kind == Kind::Hero)
        HeroInfo = ParseHero(data);
    else
        AirplaneInfo = Make<LimitTimeAirplaneInfo>(data);
    data.Take("id", Id).Take("e_id", ExchangeId).Take("b_s", Status);
    LimitDay = data.EnsureGetInt("k_m") / minutesOfADay;
}

// An offer whose pack isn't on sale may be claimed, too: the server decides.
bool Offer::IsFree() const {
    const Ref<GoldExchangeItem> pack = PackOffer{.PackId = ExchangeId}.Pack();
    return !pack || pack->IsFreeGift;
}

int32_t Offer::Quality() const { return HeroInfo ? HeroInfo->Qulity : AirplaneInfo->Qulity; }

// ---- what he tries now ----

std::optional<ActivityLimitTimeExperience::Trial> ActivityLimitTimeExperience::TrialOf(Kind kind) {
    return kind == Kind::Hero ? TrialHero() : TrialPlane();
}

std::optional<ActivityLimitTimeExperience::Trial> ActivityLimitTimeExperience::TrialHero() {
    for (const Ref<LimitHeroCardInfo>& hero : OwnHeroes().GetAllLimitHeroCardInfos())
        if (hero->CanUse()) return Trial{hero->Name(), hero->Qulity, !hero->IsIdle()};
    return {};
}

std::optional<ActivityLimitTimeExperience::Trial> ActivityLimitTimeExperience::TrialPlane() {
    const auto planes = TrialPlanes().GetLimitTimeAirplaneList();
    if (planes.empty()) return {};
    const LimitTimeAirplaneInfo& plane = *planes.front();
    const bool isAway = plane.SyncInfo.StateMarch.Value() != EnumAirplaneMarchState::enDocking;
    return Trial{plane.Name(), plane.Qulity, isAway};
}

Ptr<Offer> ActivityLimitTimeExperience::Featured(Kind kind) const {
    const Offers& offers = OffersOf(kind);
    const std::optional<Trial> trial = TrialOf(kind);
    const bool isBetter =
        !offers.empty() && !offers.front()->IsTaken() && (!trial || trial->Quality < offers.front()->Quality());
    return isBetter ? offers.front().Raw() : nullptr;
}

bool ActivityLimitTimeExperience::HasRedPoint(Kind kind) const {
    const Offers& offers = OffersOf(kind);
    const auto taken = std::ranges::find_if(offers, [](const auto& offer) { return offer->IsTaken(); });
    return std::ranges::any_of(offers, [&](const auto& offer) {
        return offer->IsFree() && !offer->IsTaken() &&
               (taken == offers.end() || (*taken)->Quality() < offer->Quality());
    });
}

// ---- its life ----

void ActivityLimitTimeExperience::OnParseActivityInfoData(const SFSObject& data) {
    GameActivity::OnParseActivityInfoData(data);
    mEventData = data;
}

void ActivityLimitTimeExperience::OnAllSystemInitEnd() {
    GameActivity::OnAllSystemInitEnd();
    const SFSObject element = std::exchange(mEventData, {});
    ReadOffers(element);
    OnHandleGetExperience(std::exchange(mLoginData, {}));  // it may bring a trial, like the push
    if (element.Size() == 0) return;                       // a short loss of the connection brings no new offers
    // At first the red dot means that a featured hero or plane is better than his, free or not. Once he has seen the
    // page, only free ones switch it on.
    BoolNotify().SetValue(Featured(Kind::Hero) || Featured(Kind::Airplane));
}

void ActivityLimitTimeExperience::OnAddPushCommandHandler() {
    AddPushHandler("experience.goods.after.exchange", &ActivityLimitTimeExperience::OnHandleGetExperience);
}

std::string ActivityLimitTimeExperience::GetTipStr() { return Lang::GetString("timed_xperience_rule"); }

void ActivityLimitTimeExperience::ShowPopupView() {
    ActivityLimitTimeExperiencePopupView::Open(Featured(Kind::Hero), Featured(Kind::Airplane));
}

// ---- the offers ----

void ActivityLimitTimeExperience::ReadOffers(const SFSObject& data) {
    for (const auto& [key, kind] : {std::pair{"hero", Kind::Hero}, {"plane", Kind::Airplane}}) {
        const SFSArray records = data.GetSFSArray(key);
        if (!records) continue;
        Offers& offers = mOffers[static_cast<size_t>(kind)];
        offers.clear();
        for (const SFSObject& offer : records.Objects()) offers.push_back(Make<Offer>(kind, offer));
    }
}

void ActivityLimitTimeExperience::TellChanged() {
    BoolNotify().SetValue(HasRedPoint(Kind::Hero) || HasRedPoint(Kind::Airplane));
    Changed.OnNext();
}

void ActivityLimitTimeExperience::CmdGetPanel() {
    const auto onPanel = [this](const SFSObject& reply) {
        ReadOffers(reply);
        TellChanged();
    };
    Request("experience.goods.panel.get").Loading().Send({this, onPanel});
}

// ---- taking one ----

namespace {

struct TrialTexts {
    const char *Busy, *Better, *Ends;
};
constexpr TrialTexts trialTexts[] = {
    {.Busy = "timed_xperience_5",     // "The hero whom you try now is busy. Wait until..."
     .Better = "timed_xperience_9",   // "The hero whom you try now is better than this one."
     .Ends = "timed_xperience_7"},    // "This ends your trial of {0}. Continue?"
    {.Busy = "timed_xperience_6",     // "The plane that you try now is under way. Wait..."
     .Better = "timed_xperience_10",  // "The plane that you try now is better than this..."
     .Ends = "timed_xperience_8"},
};

// Whether there were any.
bool MarkTaken(const Offers& offers, const std::string& packId) {
    bool hasAny = false;
    for (const Ref<Offer>& offer : offers) {
        if (offer->ExchangeId != packId) continue;
        offer->Status = Offer::Taken;
        hasAny = true;
    }
    return hasAny;
}

}  // namespace

void ActivityLimitTimeExperience::Take(const Ref<Offer>& offer) {
    const std::optional<Trial> trial = TrialOf(offer->OfferKind);
    if (!trial) return PayOrClaim(offer);
    const TrialTexts& texts = trialTexts[static_cast<size_t>(offer->OfferKind)];
    const auto refuse = [](const char* why) { UIManager::CreateConfirmAlert(Lang::GetString(why)); };
    if (trial->IsBusy) return refuse(texts.Busy);
    if (offer->Quality() < trial->Quality) return refuse(texts.Better);
    UIManager::CreateConfirmAlert(Lang::GetString(texts.Ends, trial->Name),
                                  {this, [this, offer] { PayOrClaim(offer); }});
}

void ActivityLimitTimeExperience::PayOrClaim(const Ref<Offer>& offer) {
    if (!offer->IsFree())
        return PackOffer{.PackId = offer->ExchangeId}.Buy(nullptr, {this, &ActivityLimitTimeExperience::TellChanged});
    const auto onClaimed = [this, offer](const SFSObject& reply) {
        OnHandleGetExperience(reply);
        offer->Status = Offer::Taken;
        TellChanged();
    };
    Request("experience.goods.free.rwd")
        .PutInt("type", static_cast<int32_t>(offer->OfferKind))
        .PutUtfString("id", offer->Id)
        .Waiting()
        .Send({this, onClaimed});
}

// Each payment marks its own offer, as they may arrive in any order.
void ActivityLimitTimeExperience::HandlePurchase(GoldExchangeItem& pack, const SFSObject&) {
    const bool isHero = MarkTaken(OffersOf(Kind::Hero), pack.Id);
    const bool isPlane = MarkTaken(OffersOf(Kind::Airplane), pack.Id);
    if (isHero || isPlane) TellChanged();
}

// A new trial replaces the old one: heroes on trial share a uuid, so the list of heroes sees to that itself.
void ActivityLimitTimeExperience::OnHandleGetExperience(const SFSObject& data) {
    if (const SFSObject hero = data.GetSFSObject("hero"))
        UIManager::CreateGetRewardListAlert(ItemPresenterInfoList{OwnHeroes().ParseExperienceHero(hero)});
    if (const SFSObject plane = data.GetSFSObject("plane")) {
        TrialPlanes().RemoveAllLimitTimeAirplane();
        UIManager::CreateGetRewardListAlert(ItemPresenterInfoList{TrialPlanes().AddLimitTimeAirplane(plane)});
    }
}

}  // namespace LimitTimeExperience
