#pragma once
// One mail: what lists show of it, and what it says. Its data come in up to three forms: the brief of a list, the push,
// and the reply to a read request. All of them fill the same model. If one lacks a key, the earlier value stays.
//
// Reports derive from it. Their ParseFrom reads their own keys and calls this one's, which ends with RefreshContent;
// there they set titles and texts, after the base has set its own.

#include "social/mail/MailRewardModel.h"
#include "social/mail/MailTypes.h"
#include "ui/items/ItemPresenterInfo.h"

class AllianceScienceModel;

namespace Mail {

class MailInfoModel : public Counted {
public:
    MailInfoModel();

    EnumMailType Type{};
    EnumMailChannelID ChannelId{};
    int32_t Like = 0;    // no view shows it
    int32_t Save = 0;    // 1: the player keeps it, so it can't be deleted
    int32_t UnRead = 0;  // unread entries, if the mail collects them
    EnumMailStatus Status{};
    EnumMailRewardStatus RewardStatus{};
    int32_t ItemIdFlag = 0;      // 1: its texts are keys with parameters
    std::string TitleId, Title;  // as it came, and as it is shown
    int32_t ActualServerId = 0;  // the kingdom that it tells of
    int32_t ServerId = 0;        // the same, but 0 for the player's own
    // FromName is shown, and nobody reads FromUser. OldName: the sender's when the mail was written.
    std::string Uid, FromUid, FromUser, FromName, OldName;
    int64_t CreateTime = 0;              // seconds
    std::string Version;                 // of the app, which it announces or its reward needs
    int32_t PointId = 0, PointType = 0;  // a place of the map, and what is there: an EnumTileType
    int32_t Share = 0, Donate = 0;       // 1: it may be shared; nothing asks for Donate
    EnumReplyType Reply{};
    std::string Abbr, Alliance, TraderAlliance, Pic;
    int32_t PicVer = 0;
    std::string mailPicName, mailPicMd5;  // a picture that is downloaded
    std::string ContentsId, Contents;     // as they came, and as they are shown
    std::string ShowContent;              // a variant of Contents, which no view shows
    std::string CkfContents;              // if it isn't empty, the view shows a poster in place of the sender
    std::string CellTitle, CellDesc;      // in lists
    RefList<MailRewardModel> Rewards;
    ItemPresenterInfoList ListReward;  // to be collected
    std::string SW_Item;               // the super weapon below, as it was sent
    Ref<AllianceScienceModel> AllianceSuperWeaponInfo;
    bool IsReadContent = false;  // its full contents have come
    bool IsWorldBossKillRewardMail = false;
    std::string ShareUid;                  // whose report this is, when another player shared it
    int32_t SandCoin = 0;                  // the coins that a scout has found
    int32_t Ckf = 0;                       // in reports of places; no view shows it
    Ref<Mail::MailUserInfo> MailUserInfo;  // whom a scout's report is about

    const std::string& ListText() const { return CellDesc.empty() ? Title : CellDesc; }
    bool IsUnread() const { return Status == EnumMailStatus::UnRead; }
    bool HasReward() const {  // a reward waits to be collected
        return !ListReward.empty() && RewardStatus == EnumMailRewardStatus::NotGet;
    }

    virtual void ParseFrom(const SFSObject& data);
    virtual void RefreshContent(const SFSObject& data);
    virtual bool AddSpecMailToList(const SFSObject& entry) { return false; }  // in collecting mails; false: a duplicate
    virtual void SortSpecMail() {}
    virtual void SortArmsList() { mIsArmySorted = true; }  // sorts only once after new data
    virtual void SortFortList() { mIsFortSorted = true; }

    void RefreshMail(const SFSObject& data);  // with its full contents
    void SetContents(const std::string& contents) { Contents = contents; }
    void SetMaildRead();
    void SetMailUnRead(int32_t unRead);
    void SetMailReward() { RewardStatus = EnumMailRewardStatus::AlreadyGet; }
    void SetMailSave() { Save = Save == 0; }  // toggles it

protected:
    // Below zero puts the first kind of troops before the second. Unknown kinds come last.
    static int32_t SortArmy(int32_t armyId1, int32_t armyId2);
    bool mIsArmySorted = false, mIsFortSorted = false;

private:
    void ParseKind(const SFSObject& data);
    void ParseSender(const SFSObject& data);
    void ParsePicture(const SFSObject& data);
    void ParseReward(const std::string& rewardId);
    void ParseReward(const SFSArray& rewards);
    void ParseContents(const std::string& text);
    void RefreshSender();
    void RefreshTextOfType();
    void RefreshLossesText();
    void RefreshDonationText();
    void RefreshBossRewardText();
    void RefreshKeyedTexts(const SFSObject& data);
};

}  // namespace Mail
