#pragma once
// Reports about clients to the gateway of the game masters (GM); and the only access to the help desk.

#include "engine/core/OrderedMap.h"

namespace GMTrackerUtils {

void TrackActived();                                               // the client has started
void TrackSession(bool isSucess, const std::string& errMsg = "");  // whether the server list has come
void TrackPlatformLogin();                                         // he has signed in with a store's account
void TrackLogined();
void TrackLoginError(const std::string& eventId, const std::string& value);
void TrackNotFoundGuide(int32_t guideId);  // a step of the tutorial can't be shown
void TrackLoadingLog();                    // what a slow login has done so far
void TrackEvent(const std::string& key, const std::string& value);
void TrackCrash(const std::string& crashInfo);

}  // namespace GMTrackerUtils

namespace HelpShiftHelper {

// What the help desk sees in addition to the player's message.
struct Context {
    std::vector<std::string> tags;                // in lower case, each once
    OrderedMap<std::string, std::string> fields;  // longer texts
    Context& AddTag(const std::string& tag);
};

void Init();
void SetUserInfo(const std::string& userId, const std::string& userName);
void UpdateSDKLanguage(const std::string& language);
void ShowFAQ(const Context& context);
void ShowFAQSection(const std::string& sectionPublishId, const Context& context);
void ShowSingleFAQ(const std::string& publishId, const Context& context);
void ShowConversationWithTag(const Context& context);

}  // namespace HelpShiftHelper
