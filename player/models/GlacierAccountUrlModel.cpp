/*
 * Reads the server's settings for an account platform and, by its switch, adds that platform to
 * the bindings in the settings or removes it.
 */
#include "player/models/GlacierAccountUrlModel.h"

#include "app/KelSystemManager.h"
#include "app/platform/PublishHelper.h"
#include "city/rewards/RewardItemFactory.h"
#include "net/data/SFSObject.h"
#include "settings/SettingSystem.h"
#include "settings/account/AccountBindDataProvider.h"

void GlacierAccountUrlModel::ParseFrom(const SFSObject& data) {
    Switch = data.EnsureGetInt("s1") == 1;
    HostUrl = data.EnsureGetUtfString("url");
    IsLogouting = data.EnsureGetInt("ss") != 0;
    Rewards = RewardItemFactory::CreateRewardItems(data.GetSFSArray("ra"));
}

void GlacierAccountUrlModel::HandleBindData() const {
    const Ptr<SettingSystem> settings = Systems().Setting();
    // This goes by the Switch that ParseFrom stored, which is false before that, so calling it
    // first removes the entry.
    if (Switch && !PublishHelper::IsKEL_ThirdChannel_Android_CN())
        settings->AccountBindProvider.TryAddBindData(EnumBindPlatform::Glacier);
    else
        settings->AccountBindProvider.RemoveBindData(EnumBindPlatform::Glacier);
}
