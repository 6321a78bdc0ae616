/*
 * Stands in for the publisher's SDK without asking anybody: the login is given at construction,
 * account calls do nothing, and payments are only noted in `orders` for the test to read.
 */
#pragma once

#include <vector>

#include "publisher/pay_order.h"
#include "publisher/sdk_util.h"

namespace Orvane {

/// Takes the money in the publisher's place.
struct Till final : SDKUtil {
    explicit Till(const LoginInfo& login) { loginInfo = login; }
    void Login() override {}
    void Logout() override {}
    void SwitchAccount() override {}
    void SetRoleInfo(int64_t, const std::string&, int, int64_t, const std::string&, const std::string&) override {}
    int GetChannelID() const override { return 1; }
    bool HasPasswordLogin() const override { return true; }
    int GetPayPlatformId() const override { return 9; }
    // Text that yields no order fails at value(), so nothing half-read is noted.
    void Pay(const std::string& text) override { orders.push_back(OrderInfo::FromJson(text).value()); }
    std::vector<OrderInfo> orders;
};

}  // namespace Orvane
