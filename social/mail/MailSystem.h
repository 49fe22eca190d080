// The player's mail.
#pragma once

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

namespace Mail {
struct MailInfoModel : Counted {};
}  // namespace Mail

class MailSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    struct {
        Ref<Mail::MailInfoModel> GetMailByUid(const std::string& uid) const { return Unbuilt(); }
    } DataProvider;

    void ShowMailReadView(const Ref<Mail::MailInfoModel>& mail) { Unbuilt(); }
    void ShowMailWriteView(int32_t goodsId, const std::string& name, const std::string& uid) { Unbuilt(); }
};
