#pragma once
// The block list: the players whose messages the player doesn't want to see.

#include "app/KelBaseSystem.h"
#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"

class SettingSystem;

struct ChatShieldData : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string Other;  // the blocked player's uid
    std::string Name, Pic;
    int64_t Power = 0;
    std::string Abbr;  // of the blocked player's alliance
    std::string Uuid;  // of this entry
    int32_t ServerId = 0, PicVer = 0;
};

class ChatShieldDataController : public KelSystemController<SettingSystem> {
public:
    using KelSystemController::KelSystemController;

    const RefList<ChatShieldData>& ListChatShieldData() const { return mEntries; }
    bool IsShield(const std::string& uid) const { return !GetUuid(uid).empty(); }
    std::string GetUuid(const std::string& uid) const;  // of that player's entry; empty: there is none
    int32_t ChatShieldMax();             // the most entries; only the server enforces it, and nobody asks here
    bool IsGetInfo = false;              // the server has answered SendGetList
    Subject<> ChatShieldUnlockObserver;  // an entry was removed

    void ParseChatShieldData(const SFSObject& data);
    void SendGetList(Callback<> onListed = nullptr);
    void SendChatShieldLock(const std::string& uid);
    void SendChatShieldUnlock(const std::string& uuid);

private:
    void OnUnloaded() override;
    void OnLocked(const SFSObject& reply);
    void OnUnlocked(const SFSObject& reply);

    RefList<ChatShieldData> mEntries;
    int32_t mChatShieldMax = -1;  // -1: not read yet
};

ChatShieldDataController& BlockList();
