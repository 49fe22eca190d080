#pragma once
// The keyboard on a phone's screen, with a text of its own that a field follows. A desktop has none: there, fields take
// the keys themselves. Tests provide a fake one.

#include <optional>
#include <string>

#include "engine/core/Callback.h"
#include "engine/core/Enum.h"

enum class KeyboardType {
    Default,
    AsciiCapable,
    NumbersAndPunctuation,
    Url,
    NumberPad,
    PhonePad,
    NamePhonePad,
    EmailAddress,
    ConsoleAccount
};
ENUM_NAMES(KeyboardType, Default, AsciiCapable, NumbersAndPunctuation, Url, NumberPad, PhonePad, NamePhonePad,
           EmailAddress, ConsoleAccount)

struct KeyboardRequest {
    std::string text;
    KeyboardType type = KeyboardType::Default;
    bool autocorrects = false, isMultiLine = false, isSecure = false;
    bool hidesInput = false;  // it shows no line of its own
};

class TouchKeyboard : public Counted {
public:
    struct Span {
        int start = 0, length = 0;  // in UTF-16 units
    };

    static bool IsSupported();
    static Ref<TouchKeyboard> Open(const KeyboardRequest& request);             // none when it can't be
    static void SetMaker(Function<Ref<TouchKeyboard>, KeyboardRequest> maker);  // for phones; only tests call it yet

    std::string Text;
    std::optional<Span> Selection;  // none: unknown
    bool IsActive = true;
    bool IsDone = false, IsCanceled = false;
};
