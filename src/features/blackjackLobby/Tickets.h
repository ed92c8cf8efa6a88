#pragma once
#include "records/BaseSpec.h"
#include "texts/Translation.h"
#include "wiring/Signal.h"

namespace dataModel::spec {

// A ticket to the tables of a theme. It has the theme's id.
struct PlaneTicket : BaseSpec, util::i18n::ITranslationBundleProvider {
    util::i18n::Translation theme; // name of the destination
    double chipCost = unset, zoltsCost = unset;
    const std::string& name() const;
    std::string bundleName() const override { return "Themes"; }
    std::string generateKey(std::string_view field) const override { return keyOf(id, field); }
    static void describe(Describe<PlaneTicket>&);

private:
    mutable std::string _name;
};

}

// All of these contain the theme's id.
namespace signals {

struct PlaneTicketSignal : Signal<int32_t> { }; // "PlaneTicketUsedSignal" and "PlaneTicketAcquiredSignal"

}
namespace signals::command {

struct BuyTicketChipsCommandSignal : Signal<int32_t> { };
struct UseTicketCommandSignal : Signal<int32_t> { };

}
