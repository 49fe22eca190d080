// fuzz: net/data/SFSWire.cpp net/data/SFSObject.cpp engine/core/*.cpp engine/io/*.cpp engine/text/*.cpp engine/time/*.cpp
// Bytes that come over the line to the game server, in two pieces.

#include "net/data/SFSWire.h"

namespace {

// Reads everything as features do: whatever was accepted must be safe to read.
void ReadAll(const SFSValue& value) {
    value.ToBool();
    value.ToLong();
    value.ToDouble();
    value.ToUtfString();
    if (value.Type() == SFSType::Object)
        for (const SFSValue& each : value.As<SFSObject>()) ReadAll(each);
    else if (value.Type() >= SFSType::BoolArray && value.Type() <= SFSType::Array)
        for (const SFSValue& each : value.Elements()) ReadAll(each);
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
    try {
        SFSWire::Reader reader;
        for (std::string_view piece :
             {std::string_view(data, size / 2), std::string_view(data, size).substr(size / 2)}) {
            reader.Feed(std::string(piece));
            while (std::optional<SFSFrame> frame = reader.Next()) {
                for (const SFSValue& each : frame->Data) {
                    ReadAll(each);
                    if (!frame->Data.ContainsKey(each.Key())) __builtin_trap();
                }
                frame->Data.PutInt("more", 1);  // otherwise its bytes would be those that were checked at reading
                try {
                    SFSWire::CheckObject(frame->Data.Wire());
                } catch (const BytesError&) {
                    __builtin_trap();  // what could be read can be sent
                }
            }
        }
    } catch (const BytesError&) {
    }
    return 0;
}
