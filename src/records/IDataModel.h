#pragma once

namespace dataModel {

// Marks the classes that a layout's "data" may make.
struct IDataModel { };

}
