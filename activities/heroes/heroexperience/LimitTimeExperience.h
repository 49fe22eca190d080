#pragma once
// "Trial Days": heroes and planes that he can use for some days. One offer is free, the others are packs.

#include "activities/framework/GameActivity.h"

class HeroCardInfo;
class LimitHeroCardInfo;
class LimitTimeAirplaneInfo;

namespace LimitTimeExperience {

enum class Kind : int32_t { Hero, Airplane };  // the server's numbers

struct Offer : Counted {
    Offer(Kind kind, const SFSObject& data);

    bool IsFree() const;
    bool IsTaken() const { return Status == Taken; }
    int32_t Quality() const;

    enum { Taken = 1 };  // of Status

    Kind OfferKind;
    Ref<LimitHeroCardInfo> HeroInfo;  // only the one of its kind is set
    Ref<LimitTimeAirplaneInfo> AirplaneInfo;
    std::string Id, ExchangeId;        // ExchangeId: the pack's; may be empty
    int32_t Status = 0, LimitDay = 0;  // LimitDay: days of the trial
};
using Offers = RefList<Offer>;

class ActivityLimitTimeExperience : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    Subject<> Changed;

    const Offers& OffersOf(Kind kind) const { return mOffers[static_cast<size_t>(kind)]; }
    Ptr<Offer> Featured(Kind kind) const;  // the first offer, if it is untaken and better than his present trial
    bool HasRedPoint(Kind kind) const;     // there is a free offer, and he has taken none or a worse one
    void CmdGetPanel();
    void Take(const Ref<Offer>& offer);  // asks him first if that ends another trial
    void ShowPopupView();                // a window with the featured offers; nothing opens it by itself now

    void OnParseActivityInfoData(const SFSObject& data) override;
    void OnParseInitData(const SFSObject& data) override { mLoginData = data; }
    void OnAllSystemInitEnd() override;
    bool HearsBulbPush() const override { return false; }
    void OnAddPushCommandHandler() override;
    void HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) override;
    std::string GetTipStr() override;

private:
    struct Trial {
        std::string Name;
        int32_t Quality = 0;
        bool IsBusy = false;
    };
    static std::optional<Trial> TrialOf(Kind kind);
    static std::optional<Trial> TrialHero();
    static std::optional<Trial> TrialPlane();
    void ReadOffers(const SFSObject& data);
    void TellChanged();
    void PayOrClaim(const Ref<Offer>& offer);
    static void OnHandleGetExperience(const SFSObject& data);  // adds the hero or plane of the reply and shows it

    Offers mOffers[2];
    SFSObject mEventData, mLoginData;  // kept until the systems of planes and packs are ready
};

}  // namespace LimitTimeExperience
