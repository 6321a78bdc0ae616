/*
 * Tests of the codec that writes messages to bytes and reads them back. Some run through every
 * registered type with random content from a fixed seed, whole or damaged; the others set a
 * message in text form beside its bytes in hexadecimal, in one table for writing and one for
 * reading. FromText and Bytes turn the two forms into something comparable, and Encoded fails the
 * test if a message can't be written.
 */
#include "protocol/codec.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/text_format.h>
#include <google/protobuf/unknown_field_set.h>
#include <google/protobuf/util/message_differencer.h>
#include <gtest/gtest.h>

#include <array>

#include "protocol/shared.pb.h"
#include "support/generated_message.h"

namespace Orvane {
namespace {

using namespace GameMessage;

std::string Bytes(std::string_view hex) {
    std::string bytes;
    // Steps of three skip the separator: "08 01" is read at 0 and 3. The bound is i + 1 rather
    // than size() - 1, which would wrap around for an empty text; a lone space gives no bytes
    // either.
    for (size_t i = 0; i + 1 < hex.size(); i += 3)
        bytes.push_back(static_cast<char>(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16)));
    return bytes;
}

std::string Encoded(const google::protobuf::Message& message) {
    std::string bytes;
    EXPECT_TRUE(EncodeMessage(message, bytes));
    return bytes;
}

TEST(Codec, EveryMessageSurvivesTheRoundTrip) {
    ASSERT_EQ(MessageTypes().size(), 568u);
    std::mt19937_64 random(7);
    for (const auto& [id, type] : MessageTypes()) {
        SCOPED_TRACE(type->name());
        MessagePtr sent = NewMessage(id);
        FillMessage(*sent, random);
        // A value among the unknown fields has to survive as well, and both comparisons below
        // would notice its loss.
        sent->GetReflection()->MutableUnknownFields(sent.get())->AddVarint(1999, 5);
        std::string bytes = Encoded(*sent);
        MessagePtr received = DecodeMessage(id, bytes);
        ASSERT_TRUE(received);
        EXPECT_EQ(MessageId(*received), id);
        EXPECT_TRUE(google::protobuf::util::MessageDifferencer::Equals(*sent, *received));
        EXPECT_EQ(Encoded(*received), bytes);
    }
}

TEST(Codec, KnowsItsTypesByNumberAndName) {
    EXPECT_EQ(MessageType(1453)->name(), "GameMessage_CGHeroLevelUp");
    EXPECT_EQ(MessageIdOf(*MessageType("GameMessage_GCAttrRefresh")), 1100);
    EXPECT_EQ(MessageName(5521), "SkillEvent_ChangeCD");
    EXPECT_EQ(MessageName(12), "12");
    EXPECT_FALSE(MessageType(5016)) << "travels only inside others";
    EXPECT_FALSE(DecodeMessage(12, ""));
}

MessagePtr FromText(std::string_view type, const std::string& text) {
    MessagePtr message = NewMessage(*MessageType(type));
    google::protobuf::TextFormat::Parser parser;
    // Cases may leave required fields out, as "num: -1" does; the parser would refuse them
    // otherwise.
    parser.AllowPartialMessage(true);
    EXPECT_TRUE(parser.ParseFromString(text, message.get()));
    return message;
}

TEST(Codec, WritesTheBytesThatServersExpect) {
    // -1 as a plain integer fills ten bytes, while zigzag makes it 1 and makes 1 into 2. 0d is
    // field 1 with four bytes, and 1.5 is 3fc00000, lowest byte first.
    for (const auto& [name, type, text, bytes] :
         std::vector<std::array<const char*, 4>>{{"present, though 0", "AttrData", "propertytype: 0", "08 00"},
                                                 {"a required field", "IdNum", "num: -1", "08 00 10 ff ff ff ff ff ff ff ff ff 01"},
                                                 {"zigzag", "attrRefresh", "lastlogintime: -1", "58 01"},
                                                 {"zigzag", "attrRefresh", "lastlogintime: 1", "58 02"},
                                                 {"a fraction", "FloatAbilityScore", "baseVal: 1.5", "0d 00 00 c0 3f"},
                                                 {"a text", "TeamInfo", "name: 'abc'", "12 03 61 62 63"},
                                                 {"an empty text", "TeamInfo", "name: ''", "12 00"},
                                                 {"a list", "GameBattle_RoundLogic", "mainTargets: [1, 2, 3]", "30 01 30 02 30 03"},
                                                 {"a record", "rewardsdata", "normal { items { id: 5 } }", "0a 04 0a 02 08 05"}}) {
        SCOPED_TRACE(name);
        EXPECT_EQ(Encoded(*FromText(type, text)), Bytes(std::string(bytes) + " "));
    }
}

TEST(Codec, ReadsWhatServersMayWrite) {
    // Of a text that comes twice the last one counts, and parts of a record are merged, but the
    // parts of eventMsg are joined: 61 and 62 63 give 'abc'.
    for (const auto& [name, type, bytes, text] : std::vector<std::array<const char*, 4>>{
             {"a packed list after a plain one", "GameBattle_RoundLogic", "30 01 30 02 32 02 03 04", "mainTargets: [1, 2, 3, 4]"},
             {"a text twice", "TeamInfo", "12 01 61 12 01 62", "name: 'b'"},
             {"a record in two parts", "equipInfo", "2a 02 08 01 2a 02 10 02", "main_attr { id: 1 propertytype: 2 }"},
             {"a payload in two parts", "SkillEvent", "12 01 61 08 07 12 02 62 63", "msgType: 7 eventMsg: 'abc'"},
             {"the same, deeper", "SkillPeriod", "0a 06 12 01 61 12 01 62", "events { eventMsg: 'ab' }"},
             {"an empty payload", "SkillEvent", "12 00", "eventMsg: ''"},
             {"nothing", "HeroInfo", "", ""}}) {
        SCOPED_TRACE(name);
        MessagePtr message = NewMessage(*MessageType(type));
        ASSERT_TRUE(DecodeInto(*message, Bytes(std::string(bytes) + " ")));
        EXPECT_EQ(message->ShortDebugString(), FromText(type, text)->ShortDebugString());
    }
}

TEST(Codec, TreatsRequiredFieldsAsPresentOrDefault) {
    auto request = NewMessage(1739);
    // Nothing was set, yet the field is written with its default; reading no bytes at all succeeds
    // too.
    EXPECT_EQ(Encoded(*request), Bytes("08 00"));
    EXPECT_TRUE(DecodeMessage(1739, ""));
}

TEST(Codec, EndsOnAnyDamagedBytes) {
    std::mt19937_64 random(11);
    for (int round = 0; round < 5; ++round)
        for (const auto& [id, type] : MessageTypes()) {
            MessagePtr message = NewMessage(id);
            FillMessage(*message, random, 3);
            std::string bytes = Encoded(*message);
            // One byte is replaced in any case, since 0 <= random() % 4; the limit is drawn anew
            // for each further one, and four is the most.
            for (unsigned i = 0; i <= random() % 4 && !bytes.empty(); ++i) bytes[random() % bytes.size()] = static_cast<char>(random());
            // The + 1 allows the full length and keeps the division from being by zero if there
            // are no bytes.
            if (random() % 3 == 0) bytes.resize(random() % (bytes.size() + 1));
            // Refusal and success are both fine, but what was accepted must also be writable.
            if (MessagePtr received = DecodeMessage(id, bytes)) Encoded(*received);
        }
}

TEST(Codec, RefusesUndeclaredValuesAndBrokenBytes) {
    // f8 7c is the tag of field 1999 with a plain number. The 15 is 21 in decimal, between two
    // declared values, and 7f promises 127 bytes where one follows.
    for (const auto& [name, id, bytes, valid] : std::vector<std::tuple<const char*, int, std::string, bool>>{
             {"a declared result", 1473, "10 02", true},
             {"an undeclared result", 1473, "10 07", false},
             {"an undeclared condition in a packed list", 1474, "22 03 01 15 01", false},
             {"the same, declared", 1474, "22 03 01 00 01", true},
             {"an unknown field", 1473, "f8 7c 07", true},
             {"cut off", 1473, "10", false},
             {"a length beyond the end", 1474, "22 7f 01", false}}) {
        SCOPED_TRACE(name);
        EXPECT_EQ(DecodeMessage(id, Bytes(bytes + " ")) != nullptr, valid);
    }
    PVPBattleInfo side;
    EXPECT_FALSE(DecodeInto(side, Bytes("08 02 ")));
    EXPECT_TRUE(DecodeInto(side, Bytes("08 01 ")));
}

}  // namespace
}  // namespace Orvane
