/*
 * Checks the file helpers against real files in the data folder: each test writes one, reads it
 * back through the class in question and then tries a case that must fail.
 */
#include "assets/resources/TextFileReader.h"
#include "engine/io/Files.h"
#include "engine/test/EngineTest.h"
#include "foundation/basic/files/CompressedFileIO.h"
#include "foundation/basic/files/FileHelper.h"

namespace {

class FileReadersTest : public EngineTest {};

TEST_F(FileReadersTest, TextsComeLineByLine) {
    // A byte order mark, then two lines ending in CR LF. The raw strings hold a backslash and an
    // "n" as two characters: that pair becomes a line break, while the other backslashes stay as
    // they are.
    Files::Write(Files::DataFolder() + "/text",
                 "\xEF\xBB\xBF"
                 R"(a\nb)"
                 "\r\n"
                 R"(\\n\)"
                 "\r\n");
    TextFileReader reader("text", EnumAssetBundleLocation::Remote);
    // Nobody listens for lines yet, so loading fails although the file exists.
    EXPECT_FALSE(reader.Load());
    std::vector<std::string> lines;
    reader.OnReadLine = [&](const std::string& line) { lines.push_back(line); };
    EXPECT_TRUE(reader.Load());
    EXPECT_EQ(lines, (std::vector<std::string>{"a\nb", "\\\n\\"}));
    reader.Path = "missing";
    EXPECT_FALSE(reader.Load());
}

TEST_F(FileReadersTest, ValuesReplaceTheOldFileWhenItIsClosed) {
    CompressedFileIO file(Files::DataFolder());
    EXPECT_FALSE(file.TryOpen("values", false));
    for (int32_t run = 1; run <= 2; ++run) {
        EXPECT_TRUE(file.TryOpen("values", true));
        EXPECT_TRUE(file.WriteInt16(-2) && file.WriteUtf8String("") && file.WriteUtf8String("abc") &&
                    file.WriteInt32(run));
        EXPECT_FALSE(file.WriteUtf8String(std::string(40000, 'x')));
        EXPECT_TRUE(file.TryClose());
    }
    // 2 bytes for -2, 2 for the empty text's length, 5 for "abc" with its length and 4 for the run
    // make 13. The refused long text left nothing, and the second run replaced the first. The
    // explicit size is needed because the text contains zeros.
    EXPECT_EQ(Files::Read(file.Path()), std::string("\xFE\xFF\0\0\3\0abc\2\0\0\0", 13));

    int16_t small = 0;
    int32_t number = 0;
    std::string text = "x";
    EXPECT_TRUE(file.TryOpen("values", false));
    EXPECT_TRUE(file.ReadInt16(small) && file.ReadUtf8String(text));
    EXPECT_EQ(text, "");
    EXPECT_TRUE(file.ReadUtf8String(text));
    EXPECT_EQ(text, "abc");
    // Leaves 3 bytes where an int32_t needs 4, so the read fails and gives 0.
    EXPECT_TRUE(file.Seek(-3, SeekOrigin::End));
    EXPECT_FALSE(file.ReadInt32(number));
    EXPECT_EQ(number, 0);
    EXPECT_TRUE(file.TryClose());
    EXPECT_FALSE(file.TryClose());
}

TEST_F(FileReadersTest, AFailedRequestIsNoSuccess) {
    Files::Write(Files::DataFolder() + "/bytes", "abc");
    BytesFileReader reader("file://" + Files::DataFolder() + "/bytes");
    EXPECT_TRUE(reader.Load());
    EXPECT_EQ(reader.Content, "abc");
    reader.Path += "x";
    EXPECT_FALSE(reader.Load());
    EXPECT_EQ(reader.Content, "");
    // "bytes" is a file, so no folder can be made below it.
    EXPECT_FALSE(DirectoryHelper::CreateDirectory(Files::DataFolder() + "/bytes/below"));
}

}  // namespace
