#pragma once
// The social platforms through which a player can share a link.

#include <string>
#include <vector>

#include "foundation/basic/singletons/Singletons.h"

enum class EnumSharePlatform : int32_t { Facebook = 0 };

class IPlatformShare : public Counted {
public:
    virtual EnumSharePlatform GetSharePlatform() const = 0;
    virtual void InitSharePlatform() {}  // Facebook needs none
    // Either address may be empty. The callback is called when the link was shared, not if the player cancels.
    virtual void ShareContentWithUrl(const std::string& contentTitle, const std::string& contentDescription,
                                     const std::string& url, const std::string& photoUrl,
                                     const Callback<>& onShared) = 0;
};

class PlatformShareHelper : public SingletonLoom<PlatformShareHelper> {
public:
    void OnCreate() override;
    void OnPurge() override {}

    Ptr<IPlatformShare> GetSharePlatform(EnumSharePlatform platform) const;  // none for one that isn't there

private:
    std::vector<Ref<IPlatformShare>> mSharePlatforms;
};
