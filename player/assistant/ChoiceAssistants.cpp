/*
 * Runs the fights for which the player first picks options, such as the kind of monster and the
 * number of fights. Each option is a Choice, restored from the device's preferences when the
 * panel's entry is read and stored again on every pick. GenerateData turns the choices into
 * dropdown lines, Handle puts their values into a request, and OnReply takes the rewards.
 * OnInitialize has to come before the others, as it fills the list of counts.
 */
#include <algorithm>

#include "activities/framework/ActivityTypes.h"
#include "activities/hunts/monstercamp/MonsterCampActivity.h"
#include "city/items/ItemSystem.h"
#include "city/resources/ResourceSystem.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "player/PlayerSystem.h"
#include "player/assistant/AssistantKinds.h"
#include "player/models/WorldInfoDataProvider.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace {

using enum EnumAssistantType;
using enum EnumActivityEventType;

// Its row asks how often, and what else there is to choose.
class ChoiceAssistant : public BaseAssistantHandle {
public:
    using BaseAssistantHandle::BaseAssistantHandle;

protected:
    // Index is a place in Values, but what gets saved is the value itself, so a pick is still
    // found when the server sends another list of counts.
    struct Choice {
        const char *Title, *SavedAs;
        std::vector<int32_t> Values;
        int32_t Default = 0, Index = 0;

        int32_t Value() const { return Values.at(Index); }
        std::vector<std::string> Texts() const {
            std::vector<std::string> texts;
            for (const int32_t value : Values) texts.push_back(std::to_string(value));
            return texts;
        }
        // The default takes the place of the first value: a stored 0 may also mean that he never chose.
        void Restore() {
            // With the levels {2, 3, 4, 5}, a stored 4 gives index 2, and a stored 9 isn't found
            // and gives Default, 0. With the monsters, a stored 3 gives index 3, but a stored 0
            // gives Default, 1.
            const auto saved = std::ranges::find(Values, UserDefaultSecured::GetIntForKey(SavedAs));
            const auto index = static_cast<int32_t>(saved - Values.begin());
            Index = saved == Values.end() || index == 0 ? Default : index;
        }
    };
    std::vector<Choice> mChoices;  // the last one is how often

    // The counts come as text: "0;5;10" becomes {5, 10}, because counts below 1 are dropped. If
    // nothing remains, {1} stands in, so that Value() finds an element. Restore comes last, since
    // it searches the finished list. Subclasses must have filled mChoices before, as back() needs
    // an element.
    void OnInitialize(const SFSObject& entry) override {
        BaseAssistantHandle::OnInitialize(entry);
        std::vector<int32_t>& counts = mChoices.back().Values;
        if (entry.ContainsKey("m_t")) counts = ParseNumbers(entry.EnsureGetUtfString("m_t"), ';');
        std::erase_if(counts, [](int32_t count) { return count < 1; });
        if (counts.empty()) counts = {1};
        for (Choice& choice : mChoices) choice.Restore();
    }
    void OnSelect(size_t line, int32_t index) override {
        Choice& choice = mChoices.at(line);
        // An index outside the list moves to its nearest end: with three values, 7 becomes 2. This
        // needs a list that isn't empty.
        choice.Index = std::clamp(index, 0, static_cast<int32_t>(choice.Values.size()) - 1);
        UserDefaultSecured::SetIntForKey(choice.SavedAs, choice.Value());
        UserDefaultSecured::Flush();
        Changed.OnNext();
    }
    std::vector<AssistantDropDownModel> GenerateData() const override {
        std::vector<AssistantDropDownModel> lines;
        for (const Choice& choice : mChoices) {
            AssistantDropDownModel& line = lines.emplace_back(Lang::GetString(choice.Title));
            line.Selections = choice.Texts();
            line.SelectedIndex = choice.Index;
        }
        return lines;
    }
    bool IsGray() const override { return IsShowPaid(); }
};

class FieldMonsterAssistant : public ChoiceAssistant {
public:
    explicit FieldMonsterAssistant(const AssistantSpec& spec) : ChoiceAssistant(spec) {
        mChoices = {{"assistant_8", "AtkMonsterType", {0, 1, 2, 3, 4}, 1},  // "Monsters"
                    {"assistant_9", "AtkMonsterLv", {2, 3, 4, 5}},          // "Level"
                    {"assistant_10", "AtkMonsterNum"}};                     // "How often"
    }

private:
    // Indexes both mChoices and the lines made from them, so the order must match the
    // constructor's. Count stays last, where the base class looks for it.
    enum Line { Type, Level, Count };

    // The first kind, strays, has only level 1, which isn't among the level's values.
    bool HasOneLevel() const { return mChoices[Type].Value() == 0; }
    // Picking strays also sets the level back to its first value, 2. GenerateData then offers just
    // "1" and Handle sends 1, while the stored 2 is where the level starts when he picks another
    // kind.
    void OnSelect(size_t line, int32_t index) override {
        if (line == Type && index == 0) ChoiceAssistant::OnSelect(Level, 0);
        ChoiceAssistant::OnSelect(line, index);
    }
    std::vector<AssistantDropDownModel> GenerateData() const override {
        std::vector<AssistantDropDownModel> lines = ChoiceAssistant::GenerateData();
        for (std::string& type : lines[Type].Selections) type = Lang::GetString("monster_type_" + type);
        if (HasOneLevel()) lines[Level] = {lines[Level].Title, {"1"}};
        return lines;
    }
    void Handle() override {
        const AssistantRequest how{.MonsterType = mChoices[Type].Value(),
                                   .MonsterLv = HasOneLevel() ? 1 : mChoices[Level].Value(),
                                   .Times = mChoices[Count].Value()};
        Send(Request(how).OnError({this, &FieldMonsterAssistant::OnRefused}));
    }
    void OnReply(const SFSObject& reply) override {
        ToastOf("assistant_46");  // "The monsters are beaten."
        TakeAssistantRewards(reply);
        Systems().Player()->WorldInfoDataProvider.WorldInfo.UpdateFrom(reply);
    }
    // Lack of stamina gets an alert whose confirmation leads to the items that restore it. Any
    // other code is only shown as text.
    void OnRefused(const std::string& code) {
        const auto showStaminaItems = [] {
            UIManager::BackToUIMain();
            Systems().Item()->ShowUsePowerToolView();
        };
        const std::string text = Lang::TextOrKey(code);
        if (code == "E100047")  // "You don't have enough stamina."
            UIManager::CreateConfirmAlert(text, showStaminaItems, Lang::GetString(Lang::GetMore));
        else
            UIManager::CreateConfirmAlert(text);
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
        // Cleared first, so that an entry without "monster" doesn't leave the camp of an earlier
        // panel behind.
        mCamp = {};
        if (const SFSObject camp = entry.GetSFSObject("monster")) mCamp.ParseFrom(camp);
    }
    // The free attacks are those that he had when the panel was told: whether they are left, the server checks again.
    void Handle() override {
        const int32_t hits = mChoices[0].Value();
        // Only whole attacks count: 250 bullets at 100 each pay for 2, so with 3 free ones 5 hits
        // are sent and 6 lead to the refill alert. The max keeps a cost of 0 from dividing by
        // zero.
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

}  // namespace

std::span<const AssistantSpec> ChoiceAssistants() {
    // Static, because the returned span only points at the array and is used after this function
    // has ended.
    static constexpr AssistantSpec specs[] = {
        // "Fight for loot, not experience. Each fight takes...", "Fight"
        {FIGHT_FIELD_MONSTER, &NewAssistant<FieldMonsterAssistant>, "assistant_7", "103600", lockOfFights},
        {.Type = ATTACK_MONSTER,
         .Create = &NewAssistant<MonsterCampAssistant>,
         .Content = "assistant_15",  // "Hit the monster in its camp"
         .Button = "assistant_17",   // "Hit"
         .Locked = lockOfFights,
         .Event = kEventTypeMonsterCamp},
    };
    return specs;
}
