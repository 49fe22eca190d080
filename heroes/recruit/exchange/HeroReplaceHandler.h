#pragma once
// The exchange of a hero for one that the server proposes. It belongs to its view, and outlives that while a reply is
// due.

#include "config/types/ItemIds.h"
#include "engine/core/Callback.h"
#include "heroes/core/HeroDefines.h"

class Command;
class SFSObject;

class HeroReplaceHandler : public Counted {
public:
    int32_t RefreshCardId = ItemIds::TransferRequest, RefreshCardNeedCount = 1;  // what another proposal takes
    std::string mFaq_ID = "393";
    HeroCards HeroReplacePoolList;
    HeroCards HeroUsableList() const;  // his heroes that can be exchanged
    static bool Filter5Star(const HeroCardInfo& hero);

    // The proposed hero with the level, star and rank that he would have; none without a proposal.
    Ref<HeroCardInfo> CreatePreviewReplaceHeroByMainHero(Ptr<HeroCardInfo> mainHero) const;

    void DoRequestReplacePoolList(Callback<> onResponse);
    // Pays for another proposal.
    void DoRefreshReplaceHero(Ptr<HeroCardInfo> mainHero, Callback<bool> onRefreshResponse);
    void DoRepalceHero(const HeroCardInfo& mainHero, Callback<bool> onReplaceResponse);  // takes the proposed hero

private:
    void Send(Command& command, Callback<bool> whenDone, std::function<void(const SFSObject&)> take);
    void OnProposal(const SFSObject& reply);
    void OnExchanged(const SFSObject& reply, const std::string& oldUuid);

    int32_t mOfferedHeroKind = -1;
};
