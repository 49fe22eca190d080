/*
 * Builds and reads packets in one buffer of bytes. Writing begins with InitWrite, appends the
 * fields and ends with SetHeadLength; reading begins with CreateReadData and moves an offset
 * through the header and the fields. Append and Take check the bounds for all of them.
 */
#include "towerdefence/game/net/WfPacket.h"

namespace TD {

void WfPacket::InitWrite(int32_t msgType) {
    mBytes.clear();
    Write<int16_t>(0);  // the length, which SetHeadLength writes
    m_Command = msgType;
    Write(msgType);
    Write<int16_t>(0);  // unused
}

void WfPacket::Append(std::string_view more) {
    if (mBytes.size() + more.size() > MostBytes) throw BytesError("the packet is full");
    mBytes += more;
}

void WfPacket::Write(const std::string& text) {
    Write(static_cast<int32_t>(text.size()));
    Append(text);
}

void WfPacket::SetHeadLength() {
    // High byte first: a packet of 300 bytes gets 1 and 44. InitWrite must have made room for
    // them.
    mBytes.at(0) = static_cast<char>(mBytes.size() >> 8);
    mBytes.at(1) = static_cast<char>(mBytes.size());
}

void WfPacket::CreateReadData(std::string data) {
    mBytes = std::move(data);
    mOffset = 0;
}

int16_t WfPacket::ReadHeader() {
    mOffset = 0;
    const auto length = Read<int16_t>();
    m_Command = Read<int32_t>();
    Read<int16_t>();
    return length;
}

std::string_view WfPacket::Take(size_t count) {
    if (mOffset + count > mBytes.size()) throw BytesError("the packet ends before its fields do");
    mOffset += count;
    // A view into mBytes, valid only until the buffer changes.
    return std::string_view(mBytes).substr(mOffset - count, count);
}

WfPacket ISerializePacket::ToPacket(int32_t msgType) const {
    WfPacket packet;
    packet.InitWrite(msgType);
    Serialize(packet);
    return packet;
}

}  // namespace TD
