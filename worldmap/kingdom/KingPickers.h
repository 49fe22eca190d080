#pragma once
// Where the king picks a player of his kingdom: for an office, a buff, a present or resources.

#include <optional>

#include "alliance/views/join/AllianceInviteView.h"

// The members of his alliance come first, then all players of the kingdom.
class PlayerOfKingdomPicker : public AllianceInviteView {
protected:
    void ShowPlayers(const std::string& title, bool skipsKing = false);
    // Who already has a present comes last, also for buffs and resources: who has got those isn't known here.
    void SortList() override;

private:
    void RequestData(const std::string& key, int32_t page, AllianceManager::OnPlayers onResult) override;

    bool mSkipsKing = false, mHasAskedMembers = false;
    std::optional<int64_t> mMemberCount;  // only while the members are the list's first page
};
