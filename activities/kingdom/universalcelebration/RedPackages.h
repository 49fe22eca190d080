#pragma once
// The red packets in the alliance's chat, which can be opened after the event, too. The device remembers which he has
// opened.

#include <set>
#include <string>

#include "engine/core/Callback.h"

class SFSObject;

namespace Chat {
struct IMMsgItem;
}

namespace UniversalCelebration {

class ActivityUniversalCelebration;

class RedPackages : public Counted {
public:
    explicit RedPackages(ActivityUniversalCelebration& event) : mEvent(event) {}

    void Load();  // what the device remembers
    bool IsRedPackageReceived(const std::string& uuid) const { return mReceivedPackages.contains(uuid); }
    void ShowRedPackage(const Ref<Chat::IMMsgItem>& message);  // opens it, or shows who got what
    // Opens it. If he has done so before, the reply only tells who got what.
    void GetRedPackageRwd(const std::string& uuid, const Callback<SFSObject>& callback);

private:
    void RecordRedPackageReceived(const std::string& uuid);

    ActivityUniversalCelebration& mEvent;  // its owner
    std::set<std::string> mReceivedPackages;
};

}  // namespace UniversalCelebration
