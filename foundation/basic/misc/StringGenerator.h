#pragma once
// Builds a text line by line; a line ends in a line feed. Only tests use it.

#include <string>
#include <string_view>

class StringGenerator {
public:
    static constexpr char LineEnding[] = "\n";

    explicit StringGenerator(size_t capacity = 0) { mText.reserve(capacity); }
    void Append(std::string_view content) { mText += content; }
    void AppendLine(std::string_view line = {}) {
        Append(line);
        Append(LineEnding);
    }
    const std::string& ToString() const { return mText; }

private:
    std::string mText;
};
