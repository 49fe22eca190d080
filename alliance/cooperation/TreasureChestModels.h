#pragma once
// A chest that an alliance has found. A member carries it home, and needs another's help to open it.

#include "config/general/AllianceTables.h"
#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"
#include "social/chat/ChatStickyController.h"
#include "ui/items/ItemPresenterInfo.h"

enum class EnumTreasureBoxType { UnTransport = 0, My, Others };

class TreasureChestModel : public ISFSModel {
public:
    static constexpr int64_t REQUEST_HELP_CD_SECONDS = 150;

    explicit TreasureChestModel(EnumTreasureBoxType type = EnumTreasureBoxType::UnTransport) : BoxType(type) {}

    const EnumTreasureBoxType BoxType;
    std::string Uuid;
    int32_t Bid = 0;  // the id of its row
    Ptr<const Alliance_Treasure_BoxConfigLine> ConfigLine;
    ItemPresenterInfoList RewardList;
    int32_t CdEndTimestamp = 0;                     // despite its name, the seconds from a helper's start to the reward
    ReactiveProperty<std::string> HelpedPlayerUid;  // who helps; empty: nobody yet
    ReactiveProperty<std::string> HelpedPlayerName;
    int32_t CanGetRewardTimestamp = 0;  // world seconds
    ReactiveProperty<int32_t> CanGetRewardLeftSeconds;
    ReactiveProperty<bool> IsRequestedHelp;  // the player has asked for help a short time ago
    int64_t LastRequestedHelpTime = 0;       // world seconds

    void ParseFrom(const SFSObject& data) override;
    void OnTick();
    bool IsHelped() const { return !HelpedPlayerUid.Value().empty(); }
    bool CanReward() const { return IsHelped() && CanGetRewardLeftSeconds.Value() == 0; }
    void CopyFrom(const TreasureChestModel& chest);  // all but its progress
};

class OtherTreasureChestModel : public TreasureChestModel, public Chat::IStickyMessage {
public:
    OtherTreasureChestModel() : TreasureChestModel(EnumTreasureBoxType::Others) {}

    std::string OwnerUid, OwnerName, OwnerPic;
    int32_t OwnerPicVer = 0;
    int64_t RequestTime = 0;  // world seconds

    void ParseFrom(const SFSObject& data) override;
    void ParseHelpResponse(const SFSObject& data);  // reads only whose chest it is
    void ParseFromV2(const SFSObject& data);        // the short form of the login and the push

    std::string Uid() const override { return OwnerUid; }
    std::string Name() const override { return OwnerName; }
    std::string Message() const override;
    int64_t RequestTimestamp() const override { return RequestTime; }
    std::string Pic() const override { return OwnerPic; }
    int32_t PicVer() const override { return OwnerPicVer; }
    void OnClick() override;
};
