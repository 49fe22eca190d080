#pragma once
// One player of a battle's side.

#include "engine/core/Unbuilt.h"
#include "net/SFSObject.h"

namespace Mail {

struct MailPlayerInfo : ISFSModel {
    std::string Uid;

    void ParseFrom(const SFSObject& data) override { Unbuilt(); }
};

}  // namespace Mail
