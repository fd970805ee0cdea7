#include <gtest/gtest.h>

#include "save/cabinet/Cabinet.h"
#include "save/cabinet/Crc32.h"
#include "save/cabinet/MemoryStorage.h"
#include "save/cabinet/Reader.h"

namespace Kas::QuillonCabinet {
namespace {

ByteArray MakeArray(Bytes bytes) { return std::make_shared<Bytes>(std::move(bytes)); }

template <class Call>
std::string GetError(Call call) {
  try {
    call();
  } catch (const std::exception& error) {
    return error.what();
  }
  return "none";
}

TEST(CabinetKeyTest, PacksFieldsFromTheHighestBitDown) {
  auto key = CabinetKey().Store(8, 0x25).Store(16, 5);
  EXPECT_EQ(key.Value, 0x2500050000000000u);
  EXPECT_EQ(key.ByteLength(), 3);
  uint64_t field;
  EXPECT_EQ(CabinetKey(key.Value).Unstore(40, field).Unstore(16, field).Position, -56);
  EXPECT_EQ(field, 5u);
  EXPECT_EQ(GetError([&] { key.Unstore(16, field); }), "Too long to unstore");
  EXPECT_EQ(key.Unstore(24, field).Position, 0);
  EXPECT_EQ(field, 0x250005u);

  EXPECT_EQ(CabinetKey().Store(4, 0xFF).Value, 0xF000000000000000u);
  EXPECT_EQ(CabinetKey().Store(64, 0x8000000000000001).Value, 0x8000000000000001u);
  EXPECT_EQ(CabinetKey("abcdefgh").Position, 64);
  EXPECT_EQ(CabinetKey("A").AsString(), "A");
  EXPECT_EQ(GetError([] { CabinetKey("abcdefghi"); }), "Too long to store");
  EXPECT_EQ(GetError([] { CabinetKey().Store(65, 0); }), "Bits must 1~64");

  auto prefix = CabinetKey().Store(8, 0x25);
  EXPECT_TRUE(prefix.IsPrefixOf(0x25FFFFFFFFFFFFFF));
  EXPECT_FALSE(prefix.IsPrefixOf(0x2600000000000000));
  EXPECT_EQ(prefix.EndOfPrefix().Value, 0x2600000000000000u);
}

TEST(ByteSpanTest, ViewsSlicesAndCopiesOnlyWhatMayChange) {
  auto array = MakeArray({1, 0xAB, 0xFF});
  ByteSpan open(array), frozen(array, true), slice(array, 1, 2, true);
  EXPECT_EQ(open.ToString(), "<ByteSpan len=3 data=[01,AB,FF]>");
  EXPECT_EQ(frozen.ToBytes(), array);
  EXPECT_NE(open.ToBytes(), array);
  EXPECT_EQ(frozen.Freeze().RawData(), array);
  EXPECT_NE(slice.Unshare().RawData(), array);
  EXPECT_EQ(slice.Unshare(), slice);
  EXPECT_EQ(ByteSpan(MakeArray({1, 2})).GetHashCode(), 178551);
  EXPECT_EQ(GetError([&] { ByteSpan(array, 3, 1, false); }), "Invalid start position 3, but data length 3");
  EXPECT_EQ(GetError([&] { ByteSpan(array, 0, 4, false); }), "Invalid end position 4, but data length 3");

  open.GetHashCode();
  open.ValidateUnchanged();
  (*array)[0] = 2;
  EXPECT_EQ(GetError([&] { open.ValidateUnchanged(); }), "Span changed! data=<ByteSpan len=3 data=[02,AB,FF]>");

  struct {
    const char *left, *right;
    int order;
  } rows[] = {{"", "", 0}, {"", "a", 1}, {"a", "", -1}, {"a", "b", 1}, {"b", "a", -1}, {"a", "ab", 0}};
  for (auto& [left, right, order] : rows) EXPECT_EQ(ByteSpan(left).CompareTo(right), order) << left << " " << right;
  EXPECT_TRUE(ByteSpan("ab").HasPrefix("a"));
  EXPECT_FALSE(ByteSpan("a").HasPrefix("ab"));
}

TEST(CabinetTest, ChangesShowAtOnceAndAreCommittedOnce) {
  Cabinet cabinet(size_t{64});
  auto array = MakeArray({1, 2, 3});
  cabinet.Put("one", array);
  (*array)[0] = 9;
  EXPECT_EQ(cabinet.Get("one").View()[0], 1);
  cabinet.Put("empty", {});
  EXPECT_TRUE(cabinet.Exist("empty"));
  cabinet.Commit();
  cabinet.Commit();
  EXPECT_EQ(cabinet.CommitId(), 1);

  EXPECT_FALSE(cabinet.Delete("other"));
  EXPECT_TRUE(cabinet.Delete("one"));
  EXPECT_FALSE(cabinet.Exist("one"));
  EXPECT_EQ(cabinet.Count(), 1u);
  EXPECT_EQ(cabinet.DirtyCount(), 1u);
  cabinet.Put("one", "again");
  EXPECT_EQ(cabinet.DirtyCount(), 1u);
  EXPECT_EQ(cabinet.Get("one"), ByteSpan("again"));

  cabinet.Delete("empty");
  cabinet.Put("new", "record");
  cabinet.Revert();
  EXPECT_EQ(cabinet.Get("one").View()[0], 1);
  EXPECT_TRUE(cabinet.Exist("empty") && !cabinet.Exist("new"));
  EXPECT_EQ(cabinet.DirtyCount(), 0u);
}

TEST(CabinetTest, WalksInKeyOrderWhileRecordsChange) {
  Cabinet cabinet(size_t{64});
  const uint64_t last = ~uint64_t{0};
  for (auto key : {last, uint64_t{0xFF} << 56, uint64_t{0x25} << 56, uint64_t{0x26} << 56}) cabinet.Put(key, "x");
  auto getKeys = [&](CabinetKey prefix) {
    std::vector<uint64_t> keys;
    for (auto [key, data] : cabinet.GetPrefixed(prefix)) keys.push_back(key);
    return keys;
  };
  EXPECT_EQ(getKeys(CabinetKey().Store(8, 0xFF)), (std::vector<uint64_t>{0xFF00000000000000, last}));
  EXPECT_EQ(getKeys(CabinetKey().Store(8, 0x25)), (std::vector<uint64_t>{0x2500000000000000}));
  EXPECT_EQ(getKeys({}).size(), 4u);

  for (auto [key, data] : cabinet.GetPrefixed(CabinetKey().Store(8, 0xFF))) {
    cabinet.Delete(key);
    cabinet.Commit();
  }
  for (auto key : cabinet.Keys()) cabinet.Delete(key);
  EXPECT_EQ(cabinet.Count(), 0u);
  cabinet.Put("a", "x");
  EXPECT_EQ(GetError([&] {
              for (auto key : cabinet.Keys()) cabinet.Put(key + 1, "x");
            }),
            "Collection was modified after the enumerator was instantiated.");
}

TEST(CabinetTest, WritesTheLogByteForByte) {
  auto storage = std::make_shared<Cabinet::MemoryStorage>(64, 64);
  Cabinet cabinet(storage);
  cabinet.Put(uint64_t{0x2500050000000000}, MakeArray({0xAA, 0xBB, 0xCC}));
  cabinet.Commit();
  cabinet.Delete(uint64_t{0x2500050000000000});
  auto log = storage->Dump();
  EXPECT_EQ(log, (Bytes{0x51, 0x43, 0x01,                                                           //
                        0x0D, 0x55, 0x21, 0x33, 0xEE, 1, 4, 0x25, 0x00, 0x05, 4, 0xAA, 0xBB, 0xCC,  //
                        0x0A, 0x21, 0x0D, 0x11, 0xE3, 2, 4, 0x25, 0x00, 0x05, 0}));
  auto chunks = Cabinet::SplitChunks(MakeArray(log));
  ASSERT_EQ(chunks.size(), 2u);
  EXPECT_EQ(chunks[1].CommitId, 2);
  EXPECT_EQ(chunks[1].Data.Length(), 11u);
  log[22] = 3;
  EXPECT_EQ(GetError([&] { Cabinet::SplitChunks(MakeArray(log)); }), "Invalid commit ID, expect 2 but 3");
}

TEST(CabinetTest, ReadsBackValuesOfEveryLengthSize) {
  for (size_t length : {0, 125, 126, 127, 128, 16381, 16382, 2097150, 2097151}) {
    auto storage = std::make_shared<Cabinet::MemoryStorage>(64, 64);
    Cabinet cabinet(storage);
    cabinet.Put(uint64_t{0}, "zero");
    cabinet.Put(uint64_t{1}, std::string(length, 'x'));
    Cabinet copy(MakeArray(storage->Dump()));
    EXPECT_FALSE(copy.IsRecovered());
    EXPECT_TRUE(copy.Exist(uint64_t{1}));
    EXPECT_EQ(copy.Get(uint64_t{1}).Length(), length);
    copy.Put(uint64_t{2}, "more");
    copy.Commit();
    EXPECT_EQ(copy.CommitId(), 2);
  }
}

TEST(CabinetTest, TheLargestCommitIdCountsAsDamage) {
  Bytes chunk{0xFE, 0xFF, 0xFF, 0x7F};  // the largest id there is, and no records
  Bytes log{'Q', 'C', 1, 8};
  for (int shift = 0; shift < 32; shift += 8) log.push_back(uint8_t(Crc32::Calc(chunk, 0, 4) >> shift));
  log.insert(log.end(), chunk.begin(), chunk.end());
  Cabinet cabinet(MakeArray(log));
  EXPECT_TRUE(cabinet.IsRecovered());
  cabinet.Put("a", "x");
  cabinet.Commit();
  EXPECT_EQ(cabinet.CommitId(), 1);
}

}  // namespace
}  // namespace Kas::QuillonCabinet
