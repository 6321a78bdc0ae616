#pragma once

#include <google/protobuf/message.h>
#include <google/protobuf/text_format.h>

#include <asio.hpp>
#include <string>
#include <vector>

#include "engine/network/frame.h"
#include "practice/practice_server.h"
#include "protocol/codec.h"

namespace Orvane {

/// Speaks to a server without the game around it: sends a message, and gives whatever comes back.
class BareClient {
public:
    /// Logged in under this name, with a role that has it too.
    BareClient(PracticeServer& server, const std::string& name) {
        Connect(server.LoginPort());
        auto login = Ask("GameMessage_CLLogin", "uid: '" + name + "' password: 'lantern'");
        ticket = " verifycode: " + Number(login, "verifycode") + " accountguid: " + Number(login, "accountguid");
        Connect(server.GatePort());
        game = true;
        if (Number(Ask("GameMessage_CGLogin", ticket), "result") == "-1")
            Ask("GameMessage_CGCreateSummoner", "summonername: '" + name + "'");
    }

    /// Takes up the game again on a new connection.
    MessagePtr Reconnect(PracticeServer& server) {
        Connect(server.GatePort());
        return Ask("GameMessage_CGReConnect", ticket + " gameversion: '1.0.0'");
    }

    /// The reply, which has the number after the question's. `heard` has the names of all that came with it, in order.
    /// The fields are written as text: "heroguid: 7 num: 2".
    MessagePtr Ask(const std::string& question, const std::string& fields = "") {
        Settle();
        heard.clear();
        Send(question, fields);
        int wanted = MessageIdOf(*MessageType(question)) + 1;
        MessagePtr reply;
        while (!reply) {
            auto next = Receive();
            if (!next) return nullptr;
            if (MessageId(*next) == wanted) reply = next;
        }
        Settle();
        return reply;
    }

    /// Hears all that is on its way, up to the answer of a question that is always answered.
    void Settle() {
        Send(game ? "GameMessage_CGLagTest" : "GameMessage_CLCheckUpdate", "");
        int last = game ? 1048 : 1002;
        for (auto next = Receive(); next && MessageId(*next) != last; next = Receive()) {
        }
        if (!heard.empty()) heard.pop_back();
    }

    void Send(const std::string& name, const std::string& fields) {
        MessagePtr message = NewMessage(*MessageType(name));
        google::protobuf::TextFormat::Parser parser;
        parser.AllowPartialMessage(true);
        if (!parser.ParseFromString(fields, message.get())) throw std::invalid_argument(name + ": " + fields);
        Send(*message);
    }
    void Send(const google::protobuf::Message& message) {
        asio::write(*socket, asio::buffer(MakeFrame(MessageId(message), 0, 0, [&](std::string& body) { EncodeMessage(message, body); })));
    }

    MessagePtr Receive() {
        Frame frame;
        while (parser.Next(frame) != FrameParser::Result::Frame) {
            auto room = parser.Room();
            std::error_code failed;
            parser.Received(socket->read_some(asio::buffer(room.data(), room.size()), failed));
            if (failed) return nullptr;
        }
        MessagePtr message = DecodeMessage(frame.id, {frame.body.data(), frame.body.size()});
        heard.push_back(MessageName(frame.id).substr(std::string("GameMessage_").size()));
        return message;
    }

    static std::string Number(const MessagePtr& message, const std::string& field) {
        if (!message) return "no answer";
        const auto* which = message->GetDescriptor()->FindFieldByName(field);
        const auto& r = *message->GetReflection();
        return std::to_string(which->cpp_type() == google::protobuf::FieldDescriptor::CPPTYPE_INT64 ? r.GetInt64(*message, which)
                                                                                                    : r.GetInt32(*message, which));
    }

    std::vector<std::string> heard;

private:
    void Connect(int port) {
        socket = std::make_unique<asio::ip::tcp::socket>(context);
        socket->connect({asio::ip::address_v4::loopback(), static_cast<uint16_t>(port)});
        socket->set_option(asio::ip::tcp::no_delay(true));
        parser = {};
    }

    asio::io_context context;
    std::unique_ptr<asio::ip::tcp::socket> socket;
    FrameParser parser;
    std::string ticket;
    bool game = false;  ///< or still with the login server
};

}  // namespace Orvane
