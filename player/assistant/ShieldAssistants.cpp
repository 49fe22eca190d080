/*
 * Keeps the auto shield's switch and its answer about buying in step with the server. Both the
 * switch and the dropdown end in Ask, which sends the complete wanted state, and OnReply makes
 * that state the current one. Until then the row goes on reading the old state.
 */
#include "player/assistant/AssistantKinds.h"
#include "ui/ViewParts.h"

namespace {

// Raises a shield by itself. When none is left, it buys one or not, as he has answered beforehand.
class AutoShieldAssistant : public BaseAssistantHandle {
    using BaseAssistantHandle::BaseAssistantHandle;

    struct State {
        bool Active = false, BuysWithGold = false;
    };
    // The values are places in GenerateData's selections: 0 is confirm, 1 is cancel. Both orders
    // must change together.
    enum Answer : int32_t { BuyWithGold, DontBuy };

    void OnInitialize(const SFSObject& entry) override {
        BaseAssistantHandle::OnInitialize(entry);
        entry.Read("ts", mDefendCount);
        mState = {.Active = entry.EnsureGetInt("a_s") == 1, .BuysWithGold = entry.EnsureGetInt("g") == 1};
    }
    void Handle() override { Ask({!mState.Active, mState.BuysWithGold}); }
    void OnSelect(size_t, int32_t index) override { Ask({mState.Active, index == BuyWithGold}); }
    // Each command carries both flags, so a caller changes one and passes the other on from
    // mState.
    void Ask(State wanted) {
        mWanted = wanted;
        Send(Command("solider.assistant.action.active")
                 .PutInt("type", static_cast<int32_t>(Spec.Type))
                 .PutInt("a", wanted.Active)
                 .PutInt("a_g", wanted.BuysWithGold));
    }
    void OnReply(const SFSObject&) override { mState = mWanted; }

    bool ShowsLock() const override { return false; }
    // Having a value at all, even false, is what makes the row show a switch.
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

}  // namespace

std::span<const AssistantSpec> ShieldAssistants() {
    static constexpr AssistantSpec specs[] = {
        // "Raise a 24-hour shield when an enemy..."
        {EnumAssistantType::AUTO_SHIELD, &NewAssistant<AutoShieldAssistant>, "assistant_34"},
    };
    return specs;
}
