#include "towerdefence/game/net/WfPacket.h"

namespace TD {

void WfPacket::InitWrite(int32_t msgType) {
    bytes.clear();
    Write<int16_t>(0);
    Write(m_Command = msgType);
    Write<int16_t>(0);
}

void WfPacket::Append(std::string_view more) {
    if (bytes.size() + more.size() > MostBytes) throw BytesError("the packet is full");
    bytes += more;
}

void WfPacket::Write(const std::string& text) {
    Write(static_cast<int32_t>(text.size()));
    Append(text);
}

void WfPacket::SetHeadLength() {
    bytes.at(0) = static_cast<char>(bytes.size() >> 8);
    bytes.at(1) = static_cast<char>(bytes.size());
}

void WfPacket::CreateReadData(std::string data) {
    bytes = std::move(data);
    m_Offset = 0;
}

int16_t WfPacket::ReadHeader() {
    m_Offset = 0;
    const auto length = Read<int16_t>();
    m_Command = Read<int32_t>();
    Read<int16_t>();
    return length;
}

std::string_view WfPacket::Take(size_t count) {
    if (m_Offset + count > bytes.size()) throw BytesError("the packet ends before its fields do");
    m_Offset += count;
    return std::string_view(bytes).substr(m_Offset - count, count);
}

WfPacket ISerializePacket::ToPacket(int32_t msgType) const {
    WfPacket packet;
    packet.InitWrite(msgType);
    Serialize(packet);
    return packet;
}

}  // namespace TD
