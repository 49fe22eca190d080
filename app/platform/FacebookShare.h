#pragma once
// Shares links through the phone's Facebook service. A desktop has none: there copying the link counts as sharing.

#include "app/platform/PlatformShareHelper.h"

class FacebookShare final : public IPlatformShare {
public:
    EnumSharePlatform GetSharePlatform() const override { return EnumSharePlatform::Facebook; }
    void ShareContentWithUrl(const std::string& contentTitle, const std::string& contentDescription,
                             const std::string& url, const std::string& photoUrl, const Callback<>& onShared) override;
};
