#pragma once

namespace dataModel {

// Marks the classes that the "data" section of a layout can create.
struct IDataModel { };

}
