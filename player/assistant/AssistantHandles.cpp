/*
 * Runs the assistant's chores on the client. A table ties each type to a class, its texts and
 * perhaps an event, and GetAssistantHandleByType makes the handle from that row. OnInitialize
 * fills the handle from a panel entry and can run again for a later panel, so some fields outlive
 * an entry that lacks them. A press goes to Handle, which explains a refusal or passes a request
 * to Send; the reply goes to OnReply, which books rewards and new times, and Changed tells the
 * row. Timed chores, sweeps and chores with choices have a base class each for this path.
 */
#include <algorithm>

#include "activities/framework/ActivityDataProvider.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/hunts/monstercamp/MonsterCampActivity.h"
#include "activities/tasks/timerwd/TimeRwds.h"
#include "airforce/core/AirforceSystem.h"
#include "airforce/views/AirforceScienceUpView.h"
#include "app/specs/ResourceSpec.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceSystem.h"
#include "city/rewards/RewardController.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/core/HeroListMgr.h"
#include "heroes/core/HeroSystem.h"
#include "heroes/core/stock/HeroPieceMgr.h"
#include "heroes/recruit/HeroLotteryHandler.h"
#include "heroes/recruit/HeroRecruitContext.h"
#include "player/PlayerSystem.h"
#include "player/assistant/AssistantCtrl.h"
#include "player/assistant/AssistantHandle.h"
#include "player/config/UnlockDataProvider.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "ui/ViewParts.h"
#include "ui/alerts/CurrencyConfirmAlert.h"
#include "ui/alerts/ToastOf.h"

namespace {

using enum EnumAssistantType;
using enum EnumActivityEventType;

void SayInAlert(const char* text) { UIManager::CreateConfirmAlert(Lang::GetString(text)); }

// Expects "rwd" as a flat array of rewards. An empty one opens no window. Cargo has another form
// of "rwd" and doesn't come through here.
void TakeAssistantRewards(const SFSObject& reply) {
    if (const SFSArray rewards = reply.GetSFSArray("rwd"); rewards.Size() > 0)
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(rewards, EnumRewardAlertType::ShowRewardList);
}

// For rewards that the caller has booked already; nothing is added to the player's goods here.
void ShowRewardList(const ItemPresenterInfoList& rewards) {
    if (!rewards.empty()) UIManager::CreateGetRewardListAlert(rewards);
}

// ---- chores that return after a while ----

class TimedAssistant : public BaseAssistantHandle {
public:
    using BaseAssistantHandle::BaseAssistantHandle;

    void OnInitialize(const SFSObject& entry) override {
        BaseAssistantHandle::OnInitialize(entry);
        entry.Read("time", NextTime);
    }
    // A press before NextTime does nothing and says nothing. DailyLuckyAssistant explains the wait
    // itself before it comes here.
    void Handle() override {
        if (IsReady()) Send(Request());
    }
    // An unpaid row of the paid tab shows no lock, even below its level. It stays grey all the
    // same, since IsGray asks IsShowPaid on its own.
    bool ShowsLock() const override { return !IsUnLock() && !IsShowPaid(); }

protected:
    // NextTime is taken before TakeRewards opens any window, so the chore already has its new time
    // while the rewards are on show. Subclasses replace TakeRewards and leave this order alone.
    void OnReply(const SFSObject& reply) override {
        reply.Read("time", NextTime);
        TakeRewards(reply);
    }
    virtual void TakeRewards(const SFSObject& reply) { TakeAssistantRewards(reply); }
};

// Here "rwd" holds one object per cargo, each with rewards of its own. They are booked one by one
// and gathered for a single alert.
class CargoAssistant : public TimedAssistant {
    using TimedAssistant::TimedAssistant;
    void TakeRewards(const SFSObject& reply) override {
        ItemPresenterInfoList all;
        for (const SFSObject& cargo : reply.GetSFSArray("rwd").Objects()) {
            const ItemPresenterInfoList rewards =
                Systems().Item()->GetRewardController().HandleMyRewardsWithSFSObj(cargo, /*isSum=*/true);
            all.insert(all.end(), rewards.begin(), rewards.end());
        }
        ShowRewardList(all);
        TimeRwd::ParseData(reply);
    }
};

// The first reply moves NextTime ahead, so a second press on the same day ends in this alert and
// sends nothing.
class DailyLuckyAssistant : public TimedAssistant {
    using TimedAssistant::TimedAssistant;
    void Handle() override {
        if (!IsReady()) return SayInAlert("164771");  // "You have no draws left today. Come back tomorrow."
        TimedAssistant::Handle();
    }
};

class HeroLotteryAssistant : public TimedAssistant {
    using TimedAssistant::TimedAssistant;

    // Room is checked only when the draw is due. Before that the base class ignores the press, and
    // a toast about a full pack would mislead.
    void Handle() override {
        if (IsReady() && !HeroRecruitContext::CheckPack())
            return ToastOf(137567);  // "There is no more room for heroes."
        TimedAssistant::Handle();
    }
    void TakeRewards(const SFSObject& reply) override {
        HeroSystem& heroes = *Systems().Hero();
        HeroLotteryModel& lottery = heroes.LotteryHandler.LotteryModel;
        lottery.UpdateLotteryInfo(reply);
        // Comes after UpdateLotteryInfo, so a "lottery_count" in the reply has the last word on
        // the normal draws.
        reply.Take("lottery_count", lottery.NormalLotteryTimes);
        ItemPresenterInfoList won;
        for (const auto& pieces : heroes.HeroPieceManager.AddHeroPieceAry_Return(reply.GetSFSArray("part")))
            won.push_back(pieces);
        for (const auto& hero : heroes.HeroListManager.AddHeroArray(reply.GetSFSArray("hero"))) won.push_back(hero);
        ShowRewardList(won);
    }
};

// The reply is a training, not goods, so no reward list is shown. The animation needs the points
// gained and is left out when the reply has none.
class TacticsAssistant : public TimedAssistant {
    using TimedAssistant::TimedAssistant;
    void TakeRewards(const SFSObject& reply) override {
        Systems().Airforce()->CommandControl.BookTraining(reply);
        if (reply.ContainsKey("points"))
            AirforceTechTrainAni::Open(reply.EnsureGetInt("critical"), reply.EnsureGetLong("points"));
    }
};

// ---- fights that the assistant repeats ----

class SweepAssistant : public BaseAssistantHandle {
public:
    using BaseAssistantHandle::BaseAssistantHandle;

protected:
    // The common end of a sweep that took place. Subclasses call it and add the times or items
    // that their own reply brings.
    void OnReply(const SFSObject& reply) override {
        ToastOf("assistant_20");  // "The sweep is done."
        TakeAssistantRewards(reply);
    }
};

// Once a day. The panel may stay open over midnight.
class DailySweepAssistant : public SweepAssistant {
    using SweepAssistant::SweepAssistant;

    void OnInitialize(const SFSObject& entry) override {
        SweepAssistant::OnInitialize(entry);
        // Until this world second the chore counts as swept. CanSweepToday compares it with the
        // clock at each press, so the chore comes free after midnight without a new panel.
        entry.Read("time", mSweptUntil);
    }
    void Handle() override {
        if (!mHasWipeStage) return SayInAlert("assistant_42");  // "There is no battle yet that the assistant..."
        if (!CanSweepToday()) return ToastOf("assistant_14");   // "That was swept already today."
        Send(Request());
    }
    void OnReply(const SFSObject& reply) override {
        // Worked out here, not read from the reply, and only once the server has agreed: a refused
        // sweep leaves the day open.
        mSweptUntil = TimeHelper::GetTomorrowTimeInSec();
        SweepAssistant::OnReply(reply);
    }
    // Leaves IsReady out, as this chore doesn't fill NextTime; the day and the fight to repeat
    // decide.
    bool CanUsed() const override { return IsUnLock() && CanSweepToday() && mHasWipeStage; }
    // With mSweptUntil at 1000, second 1000 still counts as swept and 1001 is free. The initial 0
    // is long past, so a chore never swept is free.
    bool CanSweepToday() const { return mSweptUntil < TimeHelper::GetWorldTimestampInSec(); }

    int32_t mSweptUntil = 0;  // not NextTime: the row shows no countdown
};

// Its row appears with an unlock of the player's. The override doesn't ask for an event, so one in
// its table row would have no effect.
class CampaignSweepAssistant : public DailySweepAssistant {
    using DailySweepAssistant::DailySweepAssistant;
    bool IsShow() const override { return Unlocks().IsNewUnlockLevelUnlocked(EnumUnlockType::RTSSD); }
};

// Has two gates: a level that the player has beaten himself, and "valid" for a fight to repeat. If
// either is missing, he gets an alert and no request goes out.
class PersonalBossAssistant : public SweepAssistant {
    using SweepAssistant::SweepAssistant;

    void OnInitialize(const SFSObject& entry) override {
        SweepAssistant::OnInitialize(entry);
        // Take leaves a field as it was when its key is missing, so a later panel without "h_p"
        // keeps the last level.
        entry.Take("h_p", mLastLevel).Take("time", NextTime).TakeFlag("open", mIsOpen);
    }
    void Handle() override {
        if (!IsReady()) return;
        if (mLastLevel == 0) return SayInAlert("assistant_43");  // "Beat the personal boss yourself first. Then..."
        if (!mHasWipeStage) return SayInAlert("165708");         // "There is no level yet that the assistant could..."
        Send(Request());
    }
    void OnReply(const SFSObject& reply) override {
        SweepAssistant::OnReply(reply);
        reply.Read("time", NextTime);
    }
    bool IsShow() const override { return mIsOpen; }
    // "Best level: {0}"
    std::vector<AssistantDropDownModel> GenerateData() const override {
        return {{Lang::GetString("assistant_23", mLastLevel)}};
    }

    int32_t mLastLevel = 0;
    bool mIsOpen = false;
};

class TowerAssistant : public SweepAssistant {
    using SweepAssistant::SweepAssistant;

    void OnInitialize(const SFSObject& entry) override {
        SweepAssistant::OnInitialize(entry);
        entry.Take("h_p", mLastHighLevel).Take("u_t", mLastPassTime).Take("time", NextTime);
    }
    // Unlike in the other sweeps, the alert doesn't stop the request; only a time that hasn't come
    // yet does.
    void Handle() override {
        if (!IsReady()) return;
        if (mLastHighLevel == 0) SayInAlert("assistant_28");  // "Fight there yourself..."
        Send(Request());                                      // in any case: the server decides
    }
    void OnReply(const SFSObject& reply) override {
        SweepAssistant::OnReply(reply);
        reply.Read("time", NextTime);
    }
    std::vector<AssistantDropDownModel> GenerateData() const override {
        // "Time for your floors: {0}...", "Not done yet"
        return {
            {Lang::GetString("assistant_26", mLastHighLevel)},  // "Highest floor: {0}"
            {mLastPassTime != 0 ? Lang::GetString("assistant_27", mLastPassTime) : Lang::GetString("brick_tower_10")}};
    }

    // 0 means none yet: in mLastHighLevel it brings the alert, in mLastPassTime the words "Not
    // done yet".
    int32_t mLastHighLevel = 0, mLastPassTime = 0;
};

// Damage to either giant is enough: 0 and 0.5 let the request out, 0 and 0 don't. Nothing here
// sets NextTime, so there is no wait between fights.
class AllianceBossAssistant : public SweepAssistant {
    using SweepAssistant::SweepAssistant;

    void OnInitialize(const SFSObject& entry) override {
        SweepAssistant::OnInitialize(entry);
        if (entry.ContainsKey("m_t")) mOfferedCounts = ParseNumbers(entry.EnsureGetUtfString("m_t"), ';');
        entry.Take("o_d", mFirstGiantDamage).Take("n_d", mSecondGiantDamage);
    }
    void Handle() override {
        if (mFirstGiantDamage == 0 && mSecondGiantDamage == 0)
            return SayInAlert("assistant_28");  // "Fight there yourself..."
        Send(Request({.UseKeyCount = 1}));
    }
    void OnReply(const SFSObject& reply) override {
        SweepAssistant::OnReply(reply);
        // The fight costs a key, so the bag has to follow the server's counts.
        for (const SFSObject& item : reply.GetSFSArray("item_infos").Objects()) Bag().UpdateItemInfo(item);
    }
    std::vector<AssistantDropDownModel> GenerateData() const override {
        // "Your damage to the first giant: {0}", "Your damage to the second giant: {0}"
        return {{Lang::GetString("assistant_30", Format("{0}%", mFirstGiantDamage))},
                {Lang::GetString("assistant_31", Format("{0}%", mSecondGiantDamage))}};
    }

    float mFirstGiantDamage = 0, mSecondGiantDamage = 0;
    std::vector<int32_t> mOfferedCounts;  // that the server offers; the assistant always fights once
};

// Two waits meet here. NextTime is the repair of the boss and is checked before the request. The
// other follows the player's own attack; the client learns of it from the reply, and gold can
// clear it.
class RobotAssistant : public SweepAssistant {
    using SweepAssistant::SweepAssistant;

    void OnInitialize(const SFSObject& entry) override {
        SweepAssistant::OnInitialize(entry);
        entry.Take("damage", mLastDamage).TakeFlag("open", mIsOpen);
        TakeNextSweepTime(entry);
    }
    void TakeNextSweepTime(const SFSObject& data) {
        // With a refresh_time of 1000 the boss is still under repair in second 1000, so NextTime
        // becomes 1001, the first second that IsReady accepts. Without the key the old time stays.
        if (data.ContainsKey("refresh_time")) NextTime = data.EnsureGetInt("refresh_time") + 1;  // that second counts
    }
    void Handle() override {
        if (mLastDamage == 0) return SayInAlert("assistant_21");  // "Attack the robot boss yourself first..."
        if (!IsReady()) return SayInAlert("RB00001");             // "The robot boss is being repaired. Wait until..."
        Send(Request());
    }
    void OnReply(const SFSObject& reply) override {
        // An "s" of 0 means that no sweep took place: no toast, no rewards and no new NextTime. A
        // reply without "s" counts as a sweep.
        if (reply.ContainsKey("s") && reply.EnsureGetInt("s") == 0) return OfferToClearCD(reply);
        SweepAssistant::OnReply(reply);
        TakeNextSweepTime(reply);
    }
    // He has attacked the boss himself, and must wait.
    void OfferToClearCD(const SFSObject& reply) {
        // "cd" is the end of the wait in world seconds: 1090 at second 1000 leaves 90. If the wait
        // has just run out, nothing is offered and he can press again.
        const int32_t left = reply.EnsureGetInt("cd") - TimeHelper::GetWorldTimestampInSec();
        if (left < 1) return;
        // "You have to wait before you can attack the boss again. Skip the wait?"
        UIManager::CreateCurrencyConfirmAlert(Lang::GetString(163159), Lang::GetString(Lang::Attack),
                                              reply.EnsureGetInt("cg"), {this, &RobotAssistant::ClearCD})
            ->ShowLeftTime(left);
    }
    // After the payment Handle runs again, so the sweep that had to wait goes out without another
    // press. The gold is booked first.
    void ClearCD() {
        const auto onCleared = [this](const SFSObject& reply) {
            Me().UpdateGold(reply);
            Handle();
        };
        Command("rts.robot.boss.clear.cd").Waiting().Send({this, onCleared});
    }
    bool IsShow() const override { return mIsOpen; }
    bool CanUsed() const override { return IsUnLock(); }  // it keeps its place in the list while the boss is repaired
    std::vector<AssistantDropDownModel> GenerateData() const override {
        // "Damage last time: {0}"
        return {
            {Lang::GetString("assistant_19", ResourcePresentSpec::GetFormattedResourceString(double{mLastDamage}))}};
    }

    float mLastDamage = 0;
    bool mIsOpen = false;
};

// ---- as often as the player chooses ----

class ChoiceAssistant : public BaseAssistantHandle {
public:
    using BaseAssistantHandle::BaseAssistantHandle;

protected:
    // One drop-down. Values are what the request says and what is stored; Index is the chosen
    // place among them. As the value is stored and not the index, a choice stays right when the
    // server offers another list.
    struct Choice {
        const char *Title, *SavedAs;
        std::vector<int32_t> Values;
        int32_t Default = 0, Index = 0;

        // at() throws on an Index outside Values, so the list must not be empty, and Index has to
        // be set again whenever the list changes.
        int32_t Value() const { return Values.at(Index); }
        std::vector<std::string> Texts() const {
            std::vector<std::string> texts;
            for (const int32_t value : Values) texts.push_back(std::to_string(value));
            return texts;
        }
        // The default takes the place of the first value: a stored 0 may also mean that he never chose.
        void Restore() {
            // With Values 0 to 4 and Default 1, a stored 3 gives index 3, while a stored 0 or 9
            // gives 1. Default itself isn't checked and must be a valid index.
            const auto saved = std::ranges::find(Values, UserDefaultSecured::GetIntForKey(SavedAs));
            const auto index = static_cast<int32_t>(saved - Values.begin());
            Index = saved == Values.end() || index == 0 ? Default : index;
        }
    };
    std::vector<Choice> mChoices;  // the last one is how often

    void OnInitialize(const SFSObject& entry) override {
        BaseAssistantHandle::OnInitialize(entry);
        // back() needs at least one choice, so subclasses fill mChoices in their constructors. An
        // entry without "m_t" keeps the counts of the panel before.
        std::vector<int32_t>& counts = mChoices.back().Values;
        if (entry.ContainsKey("m_t")) counts = ParseNumbers(entry.EnsureGetUtfString("m_t"), ';');
        // "5;x;20" ends up as 5 and 20. A list with nothing left becomes the single count 1, so
        // Value() and the clamp in OnSelect have an element to work with.
        std::erase_if(counts, [](int32_t count) { return count < 1; });
        if (counts.empty()) counts = {1};
        // Has to come last, as the counts may be new: a stored 20 is index 1 in 5 and 20, and
        // falls back to Default where 20 is no longer offered.
        for (Choice& choice : mChoices) choice.Restore();
    }
    void OnSelect(size_t line, int32_t index) override {
        Choice& choice = mChoices.at(line);
        choice.Index = std::clamp(index, 0, static_cast<int32_t>(choice.Values.size()) - 1);
        // Stored at once, because the next OnInitialize takes the choice from the store and not
        // from Index.
        UserDefaultSecured::SetIntForKey(choice.SavedAs, choice.Value());
        UserDefaultSecured::Flush();
        Changed.OnNext();
    }
    // The lines stand in the order of mChoices, and OnSelect uses the line's number as an index
    // into the same list, so the two orders must agree.
    std::vector<AssistantDropDownModel> GenerateData() const override {
        std::vector<AssistantDropDownModel> lines;
        for (const Choice& choice : mChoices) {
            AssistantDropDownModel& line = lines.emplace_back(Lang::GetString(choice.Title));
            line.Selections = choice.Texts();
            line.SelectedIndex = choice.Index;
        }
        return lines;
    }
};

class FieldMonsterAssistant : public ChoiceAssistant {
public:
    explicit FieldMonsterAssistant(const AssistantSpec& spec) : ChoiceAssistant(spec) {
        // The order has to match Line, with the count last, because OnInitialize fills back(). The
        // kinds start at index 1, the other two at their first value.
        mChoices = {{"assistant_8", "AtkMonsterType", {0, 1, 2, 3, 4}, 1},  // "Monsters"
                    {"assistant_9", "AtkMonsterLv", {2, 3, 4, 5}},          // "Level"
                    {"assistant_10", "AtkMonsterNum"}};                     // "How often"
    }

private:
    enum Line { Type, Level, Count };

    // The first kind, strays, has only level 1, which isn't among the level's values.
    bool HasOneLevel() const { return mChoices[Type].Value() == 0; }
    // Strays also put the level back to its first value, 2. Otherwise a level 5 chosen for another
    // kind would return when he leaves the strays. Changed fires twice then.
    void OnSelect(size_t line, int32_t index) override {
        if (line == Type && index == 0) ChoiceAssistant::OnSelect(Level, 0);
        ChoiceAssistant::OnSelect(line, index);
    }
    std::vector<AssistantDropDownModel> GenerateData() const override {
        std::vector<AssistantDropDownModel> lines = ChoiceAssistant::GenerateData();
        // The base class writes the kinds as numbers; here each becomes the end of a text key, so
        // 2 gives "monster_type_2".
        for (std::string& type : lines[Type].Selections) type = Lang::GetString("monster_type_" + type);
        if (HasOneLevel()) lines[Level] = {lines[Level].Title, {"1"}};
        return lines;
    }
    void Handle() override {
        const AssistantRequest how{.MonsterType = mChoices[Type].Value(),
                                   .MonsterLv = HasOneLevel() ? 1 : mChoices[Level].Value(),
                                   .Times = mChoices[Count].Value()};
        // Stamina isn't checked before the request: the server may know of more than the client
        // does. Its refusal comes back to OnRefused.
        Send(Request(how).OnError({this, &FieldMonsterAssistant::OnRefused}));
    }
    void OnReply(const SFSObject& reply) override {
        ToastOf("assistant_46");  // "The monsters are beaten."
        TakeAssistantRewards(reply);
        // The fights cost stamina, and the reply says what is left.
        Systems().Player()->WorldInfoDataProvider.WorldInfo.UpdateFrom(reply);
    }
    // Each refusal is shown in words, but only a lack of stamina gets a callback. That one goes
    // back to the main screen first, so the item view doesn't open on top of the assistant.
    void OnRefused(const std::string& code) {
        const auto showStaminaItems = [] {
            UIManager::BackToUIMain();
            Systems().Item()->ShowUsePowerToolView();
        };
        const bool isTired = code == "E100047";  // "You don't have enough stamina."
        UIManager::CreateConfirmAlert(Lang::TextOrKey(code), isTired ? Callback<>(showStaminaItems) : Callback<>());
    }
};

class MonsterCampAssistant : public ChoiceAssistant {
public:
    explicit MonsterCampAssistant(const AssistantSpec& spec) : ChoiceAssistant(spec) {
        mChoices = {{"assistant_10", "HitBugTimes"}};  // "How often"
    }

private:
    void OnInitialize(const SFSObject& entry) override {
        ChoiceAssistant::OnInitialize(entry);
        // Starts from an empty camp, so nothing of an earlier one is left when the entry has none.
        mCamp = {};
        if (const SFSObject camp = entry.GetSFSObject("monster")) mCamp.ParseFrom(camp);
    }
    // The free attacks are those that he had when the panel was told: whether they are left, the server checks again.
    void Handle() override {
        const int32_t hits = mChoices[0].Value();
        // Bullets pay for whole attacks: 25 bullets at 10 each make 2, so with 3 free attacks 5
        // hits go out and 6 bring the alert. The max avoids a division by 0.
        const int64_t paid = Resources().BulletCount.Value() / std::max(mCamp.BulletsToAttack(), 1);
        if (mCamp.CurFreeTimes + paid >= hits) return Send(Request({.Times = hits}));
        UIManager::CreateConfirmAlert(Lang::GetString("assistant_41"),  // "You don't have enough bullets for that..."
                                      &MonsterCamp::MonsterCampActivity::RefillBullets);
    }
    void OnReply(const SFSObject& reply) override {
        TakeAssistantRewards(reply);
        reply.Take("bullet_count", Resources().BulletCount);
    }

    MonsterCamp::MonsterCampModel mCamp;
};

// ---- the shield that is raised by itself ----

class AutoShieldAssistant : public BaseAssistantHandle {
    using BaseAssistantHandle::BaseAssistantHandle;

    struct State {
        bool Active = false, BuysWithGold = false;
    };
    // The values are the places in the drop-down of GenerateData, so both must change together.
    enum Answer : int32_t { BuyWithGold, DontBuy };

    void OnInitialize(const SFSObject& entry) override {
        BaseAssistantHandle::OnInitialize(entry);
        entry.Read("ts", mDefendCount);
        mState = {entry.EnsureGetInt("a_s") == 1, entry.EnsureGetInt("g") == 1};
    }
    void Handle() override { Ask({!mState.Active, mState.BuysWithGold}); }
    void OnSelect(size_t, int32_t index) override { Ask({mState.Active, index == BuyWithGold}); }
    // Both settings go out together, so changing one carries the other along. mState stays as it
    // was until the reply: after a refusal the switch still shows the old state.
    void Ask(State wanted) {
        mWanted = wanted;
        Send(Command("solider.assistant.action.active")
                 .PutInt("type", static_cast<int32_t>(Spec.Type))
                 .PutInt("a", wanted.Active)
                 .PutInt("a_g", wanted.BuysWithGold));
    }
    // The reply's content isn't read; that it came means that the wish was accepted. mWanted still
    // belongs to it, as the waiting screen holds off a second request.
    void OnReply(const SFSObject&) override { mState = mWanted; }

    // Below its level the row still shows its switch and answer; CanUsed goes by the level all the
    // same.
    bool ShowsLock() const override { return false; }
    std::optional<bool> IsOn() const override { return mState.Active; }
    std::string Content() const override { return Lang::GetString(Spec.Content, mDefendCount); }
    std::vector<AssistantDropDownModel> GenerateData() const override {
        return {{Lang::GetString("assistant_35"),  // "Your answer when no shield is left and it..."
                 {Lang::GetString(Lang::Confirm), Lang::GetString("cancel_btn_label")},
                 mState.BuysWithGold ? BuyWithGold : DontBuy}};
    }

    State mState, mWanted;
    int32_t mDefendCount = 0;
};

// ---- all of them ----

template <class T>
Ref<BaseAssistantHandle> NewAssistant(const AssistantSpec& spec) {
    // One plain function for each class, so the table can hold its address and be constexpr.
    return Make<T>(spec);
}

// Our texts say the same for this and for "assistant_12", which the other rows have; live texts may differ.
constexpr const char* levelLock = "artsmonster_levels_open_desc5";  // "Opens at Command Center level {0}"

// The enum's numbers go to the server as "type" and mustn't shift. Rows are found by Type, so
// their order is free. A handle keeps a reference to its row, which works because the table lives
// as long as the program.
constexpr AssistantSpec assistantSpecs[] = {
    {CARGO_REWARD, &NewAssistant<CargoAssistant>, "assistant_2", "105036"},  // "Collect the cargo", "Claim"
    {SINGLE_HERO_LOTTERY, &NewAssistant<HeroLotteryAssistant>, "assistant_3", "137558"},  // "Recruit a...", "Recruit"
    {AIR_FORCE_TACTICS, &NewAssistant<TacticsAssistant>, "assistant_4", "105036"},  // "Train air-force...", "Claim"
    {AIR_FORCE_SUPPLY, &NewAssistant<TimedAssistant>, "assistant_5", "105036"},     // "Collect air-force...", "Claim"
    // "Draw the day's lucky prize", "Claim"
    {DAILY_LUCKY, &NewAssistant<DailyLuckyAssistant>, "assistant_6", "105036"},
    // "Fight monsters in the field. Each fight takes...", "Fight"
    {FIGHT_FIELD_MONSTER, &NewAssistant<FieldMonsterAssistant>, "assistant_7", "103600", levelLock},
    {RTS_WAR_GAME, &NewAssistant<DailySweepAssistant>, "assistant_13", "rts_sweep_desc", levelLock,  // "Sweep the..."
     kEventTypeRTS_StrikeBack},
    // "Sweep today's..."
    {RTS_ATK, &NewAssistant<CampaignSweepAssistant>, "assistant_40", "rts_sweep_desc", levelLock},
    // "Hit the monster in its camp", "Hit"
    {ATTACK_MONSTER, &NewAssistant<MonsterCampAssistant>, "assistant_15", "assistant_17", levelLock,
     kEventTypeMonsterCamp},
    {RTS_ROBOT, &NewAssistant<RobotAssistant>, "assistant_18", "rts_sweep_desc"},  // "Sweep the robot boss"
    {RTS_PERSONAL_BOSS, &NewAssistant<PersonalBossAssistant>, "assistant_22", "rts_sweep_desc"},  // "Sweep the..."
    // Despite their names, these belong to the brick tower and to New Year's giants.
    {.Type = RTS_NEW_YEAR_GO_GO,
     .Create = &NewAssistant<TowerAssistant>,
     .Content = "assistant_24",
     .Button = "rts_sweep_desc",
     .Event = KEventTypeRTS_Brick_Tower},
    {.Type = RTS_ALLIANCE_BOSS,
     .Create = &NewAssistant<AllianceBossAssistant>,
     .Content = "assistant_29",
     .Button = "rts_sweep_desc",
     .Event = kEventTypeNewYearRts},
    {AUTO_SHIELD, &NewAssistant<AutoShieldAssistant>, "assistant_34"},  // "Raise a 24-hour shield when an enemy..."
};

}  // namespace

// A type without a row, such as a 14 from the server, gives null, so callers have to check.
Ref<BaseAssistantHandle> BaseAssistantHandle::GetAssistantHandleByType(EnumAssistantType type) {
    const auto spec = std::ranges::find(assistantSpecs, type, &AssistantSpec::Type);
    return spec == std::end(assistantSpecs) ? nullptr : spec->Create(*spec);
}

// ---- what they share ----

void BaseAssistantHandle::OnInitialize(const SFSObject& entry) {
    // A missing "p_t" counts as 0, the free tab, and a missing "valid" as no fight to repeat:
    // neither keeps its earlier value.
    AssistantTabType = EnumAssistantTabType{entry.EnsureGetInt("p_t")};
    mHasWipeStage = entry.EnsureGetInt("valid") == 1;
    entry.Read("u_lv", UnlockLv);
}

// A chore without an event is there at any time. Subclasses that override this go by their own
// rule.
bool BaseAssistantHandle::IsShow() const {
    return Spec.Event == kEventTypeNone || Systems().Activity()->DataProvider().IsActivityStateOpen(Spec.Event);
}

bool BaseAssistantHandle::IsUnLock() const { return BaseLevel() >= UnlockLv; }

// While PaidSwitch is off this is false, and paid chores work like free ones. With it on, a
// missing PaidItem counts as unpaid.
bool BaseAssistantHandle::IsShowPaid() const {
    const AssistantCtrl& assistant = Systems().Player()->AssistantCtrl;
    return assistant.PaidSwitch && AssistantTabType == EnumAssistantTabType::Paid &&
           (!assistant.PaidItem() || !assistant.Model.IsPaid());
}

// The second NextTime itself counts as ready, and the initial 0 means no wait.
bool BaseAssistantHandle::IsReady() const { return TimeHelper::GetWorldTimestampInSec() >= NextTime; }

std::string BaseAssistantHandle::Content() const { return Lang::GetString(Spec.Content); }

// Writes each key even where the chore has no use for it, with 0 as the value. Callers can add
// handlers to the result before Send, as FieldMonsterAssistant does with OnError.
Command BaseAssistantHandle::Request(const AssistantRequest& how) const {
    return Command("solider.assistant.action")
        .PutInt("type", static_cast<int32_t>(Spec.Type))
        .PutInt("m_t", how.MonsterType)
        .PutInt("m_lv", how.MonsterLv)
        .PutInt("idx", 0)  // no action uses this and the next, but the server expects them
        .PutInt("use_bullet", 0)
        .PutInt("rts_a_b_t", how.UseKeyCount)
        .PutInt("times", how.Times);
}

// The waiting screen prevents a second request. After a refusal the row shows the old state again.
void BaseAssistantHandle::Send(Command command) {
    const auto tell = [this] { Changed.OnNext(); };
    // Finally runs after success and refusal alike, OnReply only after success. So subclasses can
    // change their state in OnReply without undoing it after a refusal.
    command.Waiting().Finally({this, tell}).Send({this, &BaseAssistantHandle::OnReply});
}
