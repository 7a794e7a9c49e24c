#pragma once

#include <vector>

#include "runtime/Class.h"

namespace poker {

// A table of steps: each grade holds from its own number up to the next one. Servers write it as a flat list of grades
// and their data, in ascending order.
class GradedData : public rt::Object {
  RT_CLASS(GradedData, rt::Object)
 public:
  // With a class of records, each grade's data are read into a new one. Throws for what is no list.
  explicit GradedData(const rt::Value& list, const rt::Class* record = nullptr);

  std::vector<double> getAllGrades() const;
  rt::Value getDataByGrade(double grade) const;  // nothing where there is no such grade

  // The step that a value stands on; below the first one it is the first one.
  double resolveGrade(double value) const;  // not a number in an empty table
  rt::Value resolveData(double value) const { return getDataByGrade(resolveGrade(value)); }

 private:
  struct Step {
    double grade;
    rt::Value data;
  };
  std::vector<Step> steps_;
};

}  // namespace poker
