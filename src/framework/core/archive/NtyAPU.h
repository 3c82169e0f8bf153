#pragma once

#include <string>
#include <string_view>

namespace gorvanBase::util::GNP {

/// The name of an asset, which may say in which archive it lies: "NTY://" volume "/" member.
struct NtyAPU {
    static constexpr std::string_view kScheme = "NTY://";

    std::string volume; // empty: wherever the member is
    std::string member;

    static NtyAPU parse(std::string_view name);
    std::string createApu() const;
};

} // namespace gorvanBase::util::GNP
