#include "protocol/codec.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/unknown_field_set.h>
#include <google/protobuf/util/message_differencer.h>
#include <gtest/gtest.h>

#include "protocol/battle.pb.h"
#include "protocol/pve.pb.h"
#include "protocol/room.pb.h"
#include "protocol/shared.pb.h"
#include "support/generated_message.h"

namespace Orvane {
namespace {

using namespace GameMessage;

std::string Bytes(std::string_view hex) {
    std::string bytes;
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

TEST(Codec, WritesTheBytesThatServersExpect) {
    IdNum number;
    number.set_id(0);
    EXPECT_EQ(Encoded(number), Bytes("08 00")) << "present, though 0";
    attrRefresh refresh;
    refresh.set_lastlogintime(-1);
    EXPECT_EQ(Encoded(refresh), Bytes("58 01"));
    refresh.set_lastlogintime(1);
    EXPECT_EQ(Encoded(refresh), Bytes("58 02"));
    GameMessage_CRLoadComplete complete;
    complete.set_dummy(1);
    EXPECT_EQ(Encoded(complete), Bytes("08 01"));
}

TEST(Codec, TreatsRequiredFieldsAsPresentOrDefault) {
    auto request = NewMessage(1739);
    EXPECT_EQ(Encoded(*request), Bytes("08 00"));
    EXPECT_TRUE(DecodeMessage(1739, ""));
}

TEST(Codec, RefusesUndeclaredValuesAndBrokenBytes) {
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
