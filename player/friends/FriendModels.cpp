/*
 * Fills the friends' data from the server's replies and answers simple questions about it. The
 * login brings only limits and counts; the reply for the page adds the list of friends, the points
 * and the texts, and tells the observers at its end. The market has its own reply, after which a
 * purchase changes a single one of the goods. The questions at the end look only at these stored
 * fields, so they are as fresh as the last reply.
 */
#include "player/friends/FriendModels.h"

#include <algorithm>

#include "app/localization/Lang.h"
#include "app/specs/SmallSpecs.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"

namespace {

// Split gives views into the text, so the parts are copied into strings that outlive it: "5|20"
// becomes "5" and "20".
std::vector<std::string> SplitTexts(const std::string& text) {
    const std::vector<std::string_view> parts = Split(text, '|');
    return {parts.begin(), parts.end()};
}

}  // namespace

void FriendListModel::ParseFrom(const SFSObject& data) {
    SocialPlayerModel::ParseFrom(data);
    data.Read("pic", mPic).Read("sid", mServerId).Read("s_f", mIsGave).Read("r_f", mGetStatus);
}

std::string FriendListModel::GetDisplayName() const {
    return AllianceAbbr.empty() ? Name : Name + "(" + AllianceAbbr + ")";
}

// Meant for sorting from high to low. Someone online with power 5000 gets 5000; someone seen an
// hour ago gets -3600, and a day ago -86400. Without a known visit the time is 0, which gives the
// lowest key of all.
int64_t FriendListModel::GetSortKey() const {
    return IsOnline ? Power : int64_t{LastOnlineTime} - TimeHelper::GetWorldTimestampInSec();
}

std::string FriendListModel::PlaceText() const { return Lang::GetString(Lang::Kingdom, ServerSpec::Label(mServerId)); }

void FriendScoreMarketModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("b_lv", BLv).Take("n", CostFsCount).Take("c", RemainCount);
    if (SFSArray rewards = data.GetSFSArray("item")) {
        ItemInfoList = RewardItemFactory::Parse2RewardList(rewards);
        ItemInfo = ItemInfoList.empty() ? nullptr : ItemInfoList.front();
    }
}

void FriendDataProvider::ParseInitData(const SFSObject& data) {
    data.Read("f_n_m", mFriendMax).Read("f_n_c", mFriendCount).Read("b_n_m", mBlackListMax);
    data.Read("b_n_c", mBlackListCount);
    // A true "bulb" counts as one more: two requests and a waiting point make 3.
    mFriendRequestCount.SetValue(data.EnsureGetInt("f_a") + data.EnsureGetBool("bulb"));
}

void FriendDataProvider::ParseViewData(const SFSObject& data) {
    data.Read("f_n_m", mFriendMax).Read("f_n_c", mFriendCount).Read("p_s_m", mFriendPointGiveMax);
    data.Read("p_r_m", mFriendPointGetMax).Read("p_s_c", mFriendPointTodayGive).Read("o_r_c", mFriendPointTodayGet);
    data.Take("f_array", mFriendList);
    mParam = SplitTexts(data.EnsureGetUtfString("param"));
    mServerList = SplitTexts(data.EnsureGetUtfString("server"));
    // Last, as views redraw at these.
    data.Read("f_a", mFriendRequestCount);
    mFriendPointCount.SetValueAndForceNotify(data.EnsureGetLong("r_n"));  // notifies even at 0: now it is known
}

void FriendDataProvider::ParseFriendScoreMarketData(const SFSObject& data) {
    data.Take("r_t", FriendScoreMarketFreshTime).Take("item_array", FriendScoreMarketModels);
}

void FriendDataProvider::RefreshFriendScoreMarketData(const std::string& id, const SFSObject& data) {
    // Goods that have left the list meanwhile are skipped, but the points in the reply are taken
    // all the same.
    const auto goods = std::ranges::find(FriendScoreMarketModels, id, &FriendScoreMarketModel::Id);
    if (goods != FriendScoreMarketModels.end()) data.Take("c", (*goods)->RemainCount);
    data.Take("r_n", mFriendPointCount);
}

// Either number is enough. After the login only the count is known and the list is still empty.
// Before any reply the maximum is 0, so this says full.
bool FriendDataProvider::IsFull() const {
    return mFriendCount >= mFriendMax || static_cast<int32_t>(mFriendList.size()) >= mFriendMax;
}

bool FriendDataProvider::HadUnReceivedPoint() const {
    return std::ranges::find(mFriendList, EnumFriendPointGetStatus::NotReceive, &FriendListModel::mGetStatus) !=
           mFriendList.end();
}

bool FriendDataProvider::HadUnGivePoint() const {
    return std::ranges::find(mFriendList, false, &FriendListModel::mIsGave) != mFriendList.end();
}
