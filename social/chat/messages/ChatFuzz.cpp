// fuzz: social/chat/messages/ChatParsers.cpp social/chat/messages/ChatText.cpp net/data/SFSWire.cpp net/data/SFSObject.cpp engine/core/*.cpp engine/io/*.cpp engine/text/*.cpp engine/time/*.cpp

// Messages as other players' clients may have made them: whatever they hold, they are read, and their texts are whole.

#include "app/localization/Lang.h"
#include "net/data/SFSWire.h"
#include "social/chat/messages/ChatParsers.h"

// Texts with more places than a sentence has parameters.
std::string Lang::GetString(std::string_view key) { return Format("{0} {{0}} {{1}} {{2}}", key); }
std::string Lang::GetString(int32_t id) { return GetString(std::to_string(id)); }
std::string_view Lang::Comma() { return ", "; }
std::string Lang::Find(std::string_view key) { return key.empty() ? "" : GetString(key); }

namespace {

void Check(const Chat::IMMsgItem& item) {
    if (item.RealUsePureMsg().empty() && item.IsUseTranslate()) __builtin_trap();
    if (item.SendState != Chat::IM_SEND_SUCCESS) __builtin_trap();
}

void ReadAll(const SFSObject& data) {
    const Ref<Chat::IMMsgItem> spoken = Make<Chat::IMMsgItem>(), ofRoom = Make<Chat::IMMsgItem>(),
                               comment = Make<Chat::IMMsgItem>();
    Chat::ReadChannelMessage(*spoken, data);
    Chat::ReadRoomMessage(*ofRoom, data, "100001");
    Chat::ReadAllianceComment(*comment, data);
    for (const Ref<Chat::IMMsgItem>& item : {spoken, ofRoom, comment}) Check(*item);
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
    try {
        SFSWire::Reader reader;
        reader.Feed(std::string(data, size));
        while (std::optional<SFSFrame> frame = reader.Next()) ReadAll(frame->Data);
    } catch (const BytesError&) {
    }
    return 0;
}
