#include "login/LoginSystem.h"

#include "engine/core/Slot.h"

namespace {
Slot<std::string> loginReason;
}

std::string& LoginSystem::LoginReason() { return loginReason.Get(); }
