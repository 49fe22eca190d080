#pragma once
// One chore of the assistant: its data from the server, its requests, and the contents of its row. AssistantKinds.h
// has the lists of them.

#include <optional>

#include "engine/reactive/Subject.h"
#include "net/Command.h"

enum class EnumActivityEventType : int32_t;

enum class EnumAssistantType : int32_t {
    None = -1,
    CARGO_REWARD,
    SINGLE_HERO_LOTTERY,
    AIR_FORCE_TACTICS,
    AIR_FORCE_SUPPLY,
    DAILY_LUCKY,
    FIGHT_FIELD_MONSTER,
    RTS_WAR_GAME,
    RTS_ATK,
    ATTACK_MONSTER,
    RTS_ROBOT,
    RTS_PERSONAL_BOSS,
    RTS_NEW_YEAR_GO_GO,
    RTS_ALLIANCE_BOSS,
    AUTO_SHIELD
};

enum class EnumAssistantTabType : int32_t { Free, Paid };

// Its line in the lists; texts by their keys.
struct AssistantSpec {
    EnumAssistantType Type;
    Ref<class BaseAssistantHandle> (*Create)(const AssistantSpec& spec);
    const char* Content;
    const char* Button = nullptr;
    const char* Locked = "assistant_12";  // "Opens at Command Centre level {0}"
    EnumActivityEventType Event{};        // it is only there while that is open
};

// A line of its row: a drop-down, or without selections only words.
struct AssistantDropDownModel {
    std::string Title;
    std::vector<std::string> Selections;
    int32_t SelectedIndex = 0;
};

// What a request says besides its type.
struct AssistantRequest {
    int32_t MonsterType = 0;  // as in WorldFindMonsterCommand. Live servers may read it; ours goes by the level alone
    int32_t MonsterLv = 0, Times = 0;
    int32_t UseKeyCount = 0;  // for the giants. Live servers may read it; ours always takes one key
};

class BaseAssistantHandle : public Counted {
public:
    explicit BaseAssistantHandle(const AssistantSpec& spec) : Spec(spec) {}
    static Ref<BaseAssistantHandle> GetAssistantHandleByType(EnumAssistantType type);  // none for an unknown type

    const AssistantSpec& Spec;
    int32_t OrderId = 0;
    EnumAssistantTabType AssistantTabType{};
    int32_t UnlockLv = 0;  // of the command centre
    int32_t NextTime = 0;  // when it can be done again, in world seconds
    Subject<> Changed;     // also after a request that was refused

    virtual void OnInitialize(const SFSObject& entry);
    virtual void Handle() = 0;  // its button or switch was pressed
    virtual void OnSelect(size_t line, int32_t index) {}

    virtual bool IsShow() const;
    bool IsUnLock() const;
    bool IsShowPaid() const;  // only a paid assistant does it, and nobody has paid
    bool IsReady() const;     // its time has come
    virtual bool CanUsed() const { return IsUnLock() && IsReady(); }

    // ---- what its row shows besides ----
    virtual std::string Content() const;
    virtual std::vector<AssistantDropDownModel> GenerateData() const { return {}; }
    virtual std::optional<bool> IsOn() const { return {}; }  // none: its row has no switch
    virtual bool ShowsLock() const { return !IsUnLock(); }
    virtual bool IsGray() const { return IsShowPaid() || ShowsLock() || !IsReady(); }

protected:
    Command Request(const AssistantRequest& how = {}) const;
    void Send(Command command);
    virtual void OnReply(const SFSObject& reply) = 0;

    bool mHasWipeStage = false;  // there is a fight that the assistant can repeat
};
