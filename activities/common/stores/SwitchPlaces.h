#pragma once
// Two heroes, planes or pieces swap their growth: a part of it, or all for a higher price. Such an event derives from
// SwitchActivity and its page from SwitchPage, which has two places over a `switchpanel`. The growth exchange of heroes
// is the one to copy.

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/GameActivity.h"
#include "city/items/views/ItemPriceButton.h"
#include "ui/alerts/UIAlertBody.h"

class ActivityCommonTimeNode;

struct SwitchTerms {
    struct Offer {
        ItemPrice Price;
        double Rate = 100;  // per cent of the other's growth that is taken over
    };

    static constexpr double CommonRate = 80;                       // where the server states none
    static double RateIn(const SFSObject& data, const char* key);  // of the common offer
    void ParseFrom(const SFSObject& data);                         // "p_id" and so on; missing counts stay
    // Books the price that was paid, from the reply to a switch. It may have been gold or an item.
    static void BookPrice(const SFSObject& paid);
    const Offer& Of(bool isPerfect) const { return isPerfect ? Perfect : Common; }
    bool IsUsedUp() const { return TotalTime > 0 && LeftTime < 1; }

    Offer Common{.Rate = CommonRate}, Perfect;
    int32_t LeftTime = 0, TotalTime = 0;  // switches; a total of 0: no limit
};

class SwitchActivity : public GameActivity<DefaultActivityInfo> {
public:
    using GameActivity::GameActivity;

    SwitchTerms Terms;
    Subject<> TermsChanged, Switched;

    virtual void SendGetInfoCommand() = 0;
};

class SwitchPanel : public UIItem {
public:
    // Keys of its texts, where an event has its own. UsedUp replaces the buttons; if it is empty, they stay.
    struct TextKeys {
        std::string Missing = "137667";                                      // "Choose a hero first."
        std::string Offers[2] = {"Growth_exchange_3", "Growth_exchange_3"};  // "Each takes over {0}% of the other's..."
        std::string Rate = "{0}";                                            // how they show the rate
        std::string UsedUp = "Growth_exchange_14";                           // "You have used up all exchanges."
    };

    Callback<bool> OnPreview, OnSwitch;  // called once he has agreed and can pay; true: all is swapped
    Function<bool> MaySwitch;            // a further condition, checked before the price; it shows why not
    Function<bool, bool> WouldChange;    // whether that changes anything: else he would pay for nothing
    TextKeys Texts;

    void Show(const SwitchTerms& terms, bool areBothChosen);

private:
    void OnBind(Binder& node) override;
    void OnButton(bool isPerfect);

    SwitchTerms mTerms;
    bool mAreBothChosen = false;
    RefList<StyledText> mTips;
    RefList<StyledButton> mPreviews;
    std::vector<Ref<ItemPriceButton>> mSwitches;
    Ref<StyledText> mTip, mUsedUp;
};

//   SwitchPreview::Open(isPerfect, {{showLeft, {{level, 60, 8}}}, {showRight, {{level, 10, 48}}}});
class SwitchPreview : public UIAlertBody {
public:
    struct Change {
        std::string Name;
        int32_t Now = 0, After = 0;
    };
    struct Side {
        Callback<UIContainer&, Ptr<Node>> ShowCard;  // adds it under the node
        std::vector<Change> Changes;
    };

    static void Open(bool isPerfect, const std::vector<Side>& sides);
    static bool ShowsChange(const std::vector<Side>& sides);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mTitle;
    Ref<Node> mSides;
};

// The part of the page that doesn't depend on what is exchanged.
class SwitchPageFrame : public UIItem {
protected:
    explicit SwitchPageFrame(Ref<SwitchActivity> activity);

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    virtual void ShowPlaces() = 0;
    virtual bool AreBothChosen() const = 0;
    virtual void OnPlace(int32_t place) = 0;  // he pressed it to choose another
    virtual bool WouldChange(bool isPerfect) const = 0;
    virtual void OnPreview(bool isPerfect) = 0;
    virtual void OnSwitch(bool isPerfect) = 0;

    std::string mEffect = "E_SwitchHero_guang";  // played at both places after a switch
    double mSecondsToOutcome = 0;                // from the effect's beginning until the new values are shown
    Ref<SwitchPanel> mSwitch;

private:
    void OnSwitched();

    const Ref<SwitchActivity> mSwitchActivity;
    Ref<ActivityCommonTimeNode> mTime;
    RefList<Node> mButtons, mEffects;
    SerialDisposable mOutcome;
};

// The page of an event, and the two things that he has chosen.
template <class Event, class Thing>
class SwitchPage : public SwitchPageFrame {
protected:
    SwitchPage() : SwitchPageFrame(GetActivity<Event>()), mActivity(GetActivity<Event>()) {}

    // What `thing` will be like once it has changed places with `other`.
    virtual SwitchPreview::Side SideOf(const Ref<Thing>& thing, const Thing& other, double rate) const = 0;

    bool AreBothChosen() const override { return mChosen[0] && mChosen[1]; }
    std::vector<SwitchPreview::Side> BothSides(bool isPerfect) const {
        const double rate = mActivity->Terms.Of(isPerfect).Rate;
        return {SideOf(mChosen[0], *mChosen[1], rate), SideOf(mChosen[1], *mChosen[0], rate)};
    }
    bool WouldChange(bool isPerfect) const override { return SwitchPreview::ShowsChange(BothSides(isPerfect)); }
    void OnPreview(bool isPerfect) override { SwitchPreview::Open(isPerfect, BothSides(isPerfect)); }
    void Choose(int32_t place, const Ref<Thing>& thing) {
        mChosen[place] = thing;
        RefreshView();
    }

    const Ref<Event> mActivity;
    Ref<Thing> mChosen[2];
};
