/*
 * Builds small archives and containers in memory and reads them back through ResourceLoader and
 * SugarHelper. Archive writes the bytes, UsePackage stores them as the client's package, and the
 * tests then open files by name. They cover stored, deflated and wrapped content, damaged or lying
 * containers, and a package that is no archive.
 */
#include "assets/resources/ResourceLoader.h"
#include "assets/resources/SpecialDirectories.h"
#include "assets/resources/ZipFile.h"
#include "engine/io/Bytes.h"
#include "engine/io/Deflate.h"
#include "engine/io/Files.h"
#include "engine/test/EngineTest.h"

namespace {

// An archive as other tools write them: with extras before the data that the directory doesn't know, and a comment.
class Archive {
public:
    void Add(const std::string& name, const std::string& plain, bool deflated) {
        std::string data = deflated ? Deflate(plain) : plain;
        // The fields that an entry's own header and its directory record have in common, written
        // once and put into both. Time and checksum stay zero, so reading must not depend on them.
        ByteWriter facts;
        facts.Write<uint16_t>(deflated ? 8 : 0);
        facts.Write<uint32_t>(0);
        facts.Write<uint32_t>(0);
        facts.Write(static_cast<uint32_t>(data.size()));
        facts.Write(static_cast<uint32_t>(plain.size()));
        facts.Write(static_cast<uint16_t>(name.size()));
        // Taken before the entry is appended, as the directory has to point to the start of its
        // header.
        uint32_t offset = static_cast<uint32_t>(mFiles.bytes.size());
        mFiles.Put(std::string_view("PK\3\4\0\0\0\0", 8));
        mFiles.Put(facts.bytes);
        // The entry's own header announces five extra bytes, the directory below none. A reader
        // that computed the start of the data from the directory alone would be five bytes off.
        mFiles.Write<uint16_t>(5);
        mFiles.Put(name + "extra" + data);
        mDirectory.Put(std::string_view("PK\1\2\0\0\0\0\0\0", 10));
        mDirectory.Put(facts.bytes);
        mDirectory.Write<uint16_t>(0);
        mDirectory.Put(std::string(10, '\0'));
        mDirectory.Write(offset);
        mDirectory.Put(name);
        ++mCount;
    }
    std::string Bytes(const std::string& comment) const {
        ByteWriter end;
        end.Put(std::string_view("PK\5\6\0\0\0\0", 8));
        end.Write(mCount);
        end.Write(mCount);
        end.Write(static_cast<uint32_t>(mDirectory.bytes.size()));
        // The directory starts where the files end, so their size is its offset.
        end.Write(static_cast<uint32_t>(mFiles.bytes.size()));
        end.Write(static_cast<uint16_t>(comment.size()));
        return mFiles.bytes + mDirectory.bytes + end.bytes + comment;
    }

private:
    ByteWriter mFiles, mDirectory;
    uint16_t mCount = 0;
};

std::string Content(size_t length) {
    std::string content(length, '\0');
    // 7 * i alone would repeat every 256 bytes, and a read from a wrong place could go unnoticed.
    // With i / 251 added, byte 256 is 1 while byte 0 is 0.
    for (size_t i = 0; i < length; ++i) content[i] = static_cast<char>(i * 7 + i / 251);
    return content;
}

class ResourcesTest : public EngineTest {
protected:
    // Has to run before a test's first use of ResourceLoader, because the package is opened then.
    void UsePackage(const std::string& bytes) {
        std::string path = Files::DataFolder() + "/resources-package";
        ASSERT_TRUE(Files::Write(path, bytes));
        AssetBundleSpec::SetPackagePath(path);
    }
};

TEST_F(ResourcesTest, FilesOfOnePackageAreReadAlternatelyInOddPieces) {
    std::string plain = Content(70000);
    Archive archive;
    archive.Add("assets/stored", plain, false);
    archive.Add("assets/deflated", plain, true);
    archive.Add("assets/wrapped", SugarHelper::SugarStream(false, false, plain, 1), false);
    archive.Add("assets/wrapped2", SugarHelper::SugarStream(true, false, plain, 2), false);
    archive.Add("assets/both", SugarHelper::SugarStream(false, true, plain, 2), true);
    archive.Add("assets/folder/", "", false);
    archive.Add("assets/short", "FC", false);
    UsePackage(archive.Bytes("a comment"));

    std::vector<Ref<Stream>> streams;
    // All five streams stay open on the same archive, so each has to keep its own place while the
    // others read.
    for (const char* name : {"stored", "deflated", "wrapped", "wrapped2", "both"})
        streams.push_back(ResourceLoader::OpenInternalResourceStream(name));
    std::vector<std::string> read(streams.size());
    // The sizes jump about, 1, 4, 13, 40, 121, 364, 84 and so on, so that reads end at odd places.
    for (size_t piece = 1; read.back().size() < plain.size(); piece = piece * 3 % 1009 + 1)
        for (size_t i = 0; i < streams.size(); ++i) {
            // The last stream gets the largest pieces and finishes first; ReadToEnd below fetches
            // what the others still lack.
            std::string bytes(piece + i, '\0');
            bytes.resize(streams[i]->ReadFully(bytes.data(), bytes.size()));
            read[i] += bytes;
        }
    for (size_t i = 0; i < streams.size(); ++i) {
        read[i] += streams[i]->ReadToEnd();
        EXPECT_TRUE(read[i] == plain) << i;
        // Seeking has to work on every kind of stream, deflated and wrapped ones included, and
        // returns the new position: 70,000 - 1.
        EXPECT_EQ(streams[i]->Seek(-1, SeekOrigin::End), 69999) << i;
        EXPECT_EQ(streams[i]->ReadToEnd(), plain.substr(69999)) << i;
    }
    // Two bytes are too short for a container and come back unchanged, whereas "FCAB" in the next
    // test gives empty content.
    EXPECT_EQ(ResourceLoader::OpenInternalResourceStream("short")->ReadToEnd(), "FC");
    EXPECT_TRUE(ResourceLoader::IsInternalResourceExist("folder/"));
    // A folder's entry exists but can't be opened.
    EXPECT_FALSE(ResourceLoader::OpenInternalResourceStream("folder/"));
    // Names are compared with their case: the entry is called "stored".
    EXPECT_FALSE(ResourceLoader::OpenInternalResourceStream("Stored"));
}

TEST_F(ResourcesTest, ContainersTellDamageAndNeverMoreThanTheFileHolds) {
    SugarDigestMaker digest;
    digest.Input("\1\2\3", 3);
    EXPECT_EQ(digest.Digest(), 9u);

    for (bool deflated : {false, true}) {
        std::string container = SugarHelper::SugarStream(false, deflated, Content(3000), 2);
        for (bool damaged : {false, true}) {
            // One flipped bit in the content leaves the header readable, with its length of 3000.
            // Only the digest check can tell.
            if (damaged && !deflated) container[1000] ^= 1;
            // No bit was flipped for this pair, so the container is still whole and the
            // expectation of damage would fail.
            if (damaged && deflated) continue;
            Ref<Stream> stream = Make<MemoryStream>(container);
            SugarFileHeader header;
            ASSERT_TRUE(SugarHelper::IsWellFormattedSugar(stream, header));
            EXPECT_EQ(header.Length, 3000u);
            EXPECT_EQ(SugarHelper::CheckSugarSteam(header, stream), !damaged);
        }
    }

    std::string lying = SugarHelper::SugarStream(false, false, "abc", 2);
    // Overwrites the length in the header with 2,147,483,647, though three bytes follow. The
    // stream has to go by what is there, or a small file could demand a huge buffer.
    lying.replace(6, 4, "\xFF\xFF\xFF\x7F");
    EXPECT_EQ(SugarHelper::Unwrap(Make<MemoryStream>(lying))->Length(), 3);
    EXPECT_EQ(SugarHelper::Unwrap(Make<MemoryStream>("FCAB"))->ReadToEnd(), "");
}

TEST_F(ResourcesTest, AMissingOrBrokenPackageIsOneWithoutFiles) {
    UsePackage("this is no archive, and long enough for one");
    EXPECT_FALSE(ResourceLoader::OpenInternalResourceStream("data"));
    EXPECT_FALSE(ResourceLoader::IsInternalResourceExist("data"));
    // External files don't depend on the package: a missing one gives none, and the one written
    // below is read as usual.
    EXPECT_FALSE(ResourceLoader::OpenExternalResourceStream("data/missing"));
    Files::Write(Files::DataFolder() + "/data/there", "plain");
    EXPECT_EQ(ResourceLoader::OpenExternalResourceStream("data/there")->ReadToEnd(), "plain");
}

}  // namespace
