#include "framework/core/archive/NtyAPU.h"

namespace gorvanBase::util::GNP {

NtyAPU NtyAPU::parse(std::string_view name)
{
    if (!name.starts_with(kScheme)) return {"", std::string(name)};
    name.remove_prefix(kScheme.size());
    const size_t end = name.find('/');
    if (end == std::string_view::npos) return {std::string(name), ""};
    return {std::string(name.substr(0, end)), std::string(name.substr(end + 1))};
}

std::string NtyAPU::createApu() const
{
    return std::string(kScheme) + volume + "/" + member;
}

} // namespace gorvanBase::util::GNP
