// fuzz: engine/text/Format.cpp engine/text/Parse.cpp engine/text/Utf.cpp engine/text/Encode.cpp engine/data/JsonValue.cpp engine/time/DateTime.cpp engine/time/Clock.cpp engine/time/Zone.cpp engine/core/Log.cpp engine/core/TypeName.cpp

// Texts from language files and servers: whatever they hold, reading them ends in a value or in an answer that says no.

#include "engine/data/JsonValue.h"
#include "engine/text/Encode.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const std::string_view text(reinterpret_cast<const char*>(data), size);
    SetBadFormatListener([](std::string_view, const std::exception&) {});
    Format(text, 1234567, -0.125, "text", DateTime{1'700'000'000'000});
    ParseNumber<float>(text);
    Lines(text);
    FormDecode(text);

    const std::string clean = CleanUtf8(text);
    if (ToUtf8(ToUtf16(clean)) != clean || Utf16Sub(clean, 0, Utf16Length(clean)) != clean) __builtin_trap();
    if (FromBase64(Base64(text)) != text) __builtin_trap();
    const JsonValue json = JsonValue::Parse(text);
    if (JsonValue::Parse(json.Text()).Text() != json.Text()) __builtin_trap();
    return 0;
}
