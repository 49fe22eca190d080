// The player's mail.
#pragma once

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class MailSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    void ShowMailWriteView(int32_t goodsId, const std::string& name, const std::string& uid) { Unbuilt(); }
};
