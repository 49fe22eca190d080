/*
 * Tests bytes, compression and files, mostly at their edges: the end of the data, the size limit,
 * a write that fails, a process that is killed. The file tests work with real files below
 * Files::DataFolder, and two of them rely on how Linux treats open files and locks.
 */
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "engine/io/Bytes.h"
#include "engine/io/Deflate.h"
#include "engine/io/Files.h"
#include "engine/io/Stream.h"

namespace {

TEST(IoTest, BytesComeBackAndNeverFromBehindTheEnd) {
    ByteWriter writer;
    writer.Write<int16_t>(-2);
    writer.Text(std::string(200, 'x'));
    writer.Write<int32_t>(1000);
    ByteReader reader(writer.bytes);
    // Behind the two bytes of the int16 stands the length 200, packed into two bytes.
    EXPECT_EQ(writer.bytes.substr(2, 2), "\xC8\x01");
    EXPECT_EQ(reader.Read<int16_t>(), -2);
    EXPECT_EQ(reader.Text().size(), 200u);
    // The count itself is read, but no byte is left for 1000 things. That also puts the reader at
    // the end for the next line.
    EXPECT_THROW(reader.Count(1), BytesError);
    EXPECT_THROW(reader.Read<uint8_t>(), BytesError);
    // Five bytes that all announce another one are too many.
    EXPECT_THROW(ByteReader("\xFF\xFF\xFF\xFF\xFF\xFF").Packed(), BytesError);
}

TEST(IoTest, InflateStopsAtDamageAndBombs) {
    std::string plain(100000, 'a'), deflated = Deflate(plain);
    EXPECT_EQ(Inflate(deflated, plain.size()), plain);
    EXPECT_EQ(Inflate(Deflate(""), 0), "");
    // One byte below the true size must already fail.
    EXPECT_THROW(Inflate(deflated, plain.size() - 1), std::runtime_error);
    EXPECT_THROW(Inflate(deflated.substr(0, deflated.size() / 2), plain.size()), std::runtime_error);
}

TEST(IoTest, FilesAreReplacedWhole) {
    std::string path = Files::DataFolder() + "/io/file";
    EXPECT_TRUE(Files::Write(path, "old"));
    // Opened before the second Write: the rename gives the name to a new file, while this stream
    // keeps the old one.
    Ref<Stream> old = Make<FileStream>(path);
    EXPECT_TRUE(Files::Write(path, "newer"));
    EXPECT_EQ(old->ReadToEnd(), "old");
    EXPECT_EQ(Files::Read(path), "newer");
    // A file can't be renamed over a folder. The count of 1 below shows that the temporary file
    // was removed again.
    EXPECT_FALSE(Files::Write(Files::DataFolder() + "/io", "a folder stands there"));
    EXPECT_FALSE(Files::Read(Files::DataFolder() + "/io").has_value());
    EXPECT_EQ(Files::FilesIn(Files::DataFolder() + "/io").size(), 1u);
}

TEST(IoTest, ALockEndsWithItsProcess) {
    const std::string path = Files::DataFolder() + "/locks/lock";
    const pid_t other = fork();
    if (other == 0) {
        Files::Lock(path);
        // SIGKILL leaves no time to clean up, so the system alone releases the lock.
        std::raise(SIGKILL);
    }
    waitpid(other, nullptr, 0);
    EXPECT_TRUE(Files::Lock(path));
    EXPECT_FALSE(Files::Lock(path));
}

TEST(IoTest, WhatAKilledProgramWasWritingGoesAfterAWhile) {
    const std::string folder = Files::DataFolder() + "/killed/";
    // Only the first name has a process number between two dots, so only that file goes, once the
    // time limit lies after its writing.
    for (const char* name : {"a/save.77.new", "save.new", "save..new", "save.77", "a/7.new"})
        Files::Write(folder + name, "half");
    const int64_t writtenMs = Files::FilesIn(folder)[0].writtenMs;
    Files::RemoveRemains(folder, writtenMs - 60'000);
    EXPECT_EQ(Files::FilesIn(folder, /*withSubfolders=*/true).size(), 5u);
    Files::RemoveRemains(folder, writtenMs + 60'000);
    EXPECT_EQ(Files::FilesIn(folder, /*withSubfolders=*/true).size(), 4u);
}

}  // namespace
