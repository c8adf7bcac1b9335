// Angles are in degrees.
#include <cmath>
#include <cstdlib>
#include <iterator>
#include <numbers>

#include "lua4/lua.h"

namespace {

// Gives scripts their math functions by wrapping plain C++ functions in the calling form the
// interpreter expects. Each wrapper reads its arguments from the stack, pushes its results and
// returns how many it pushed. Two templates adapt the functions of one and two numbers, and the
// table near the end binds script names to the instances. The open function registers that table
// and also installs the tag method behind the power operator.
constexpr double kDegree = std::numbers::pi / 180;

template <double (*kFunction)(double)>
int apply(lua_State* L) {
  lua_pushnumber(L, kFunction(luaL_check_number(L, 1)));
  return 1;
}

template <double (*kFunction)(double, double)>
int applyTwo(lua_State* L) {
  const double a = luaL_check_number(L, 1), b = luaL_check_number(L, 2);
  lua_pushnumber(L, kFunction(a, b));
  return 1;
}

double absolute(double x) { return std::fabs(x); }
double floorOf(double x) { return std::floor(x); }
double ceiling(double x) { return std::ceil(x); }
double root(double x) { return std::sqrt(x); }
double exponential(double x) { return std::exp(x); }
double logarithm(double x) { return std::log(x); }
double logarithm10(double x) { return std::log10(x); }
double sine(double x) { return std::sin(x * kDegree); }
double cosine(double x) { return std::cos(x * kDegree); }
double tangent(double x) { return std::tan(x * kDegree); }
double arcSine(double x) { return std::asin(x) / kDegree; }
double arcCosine(double x) { return std::acos(x) / kDegree; }
double arcTangent(double x) { return std::atan(x) / kDegree; }
double arcTangent2(double y, double x) { return std::atan2(y, x) / kDegree; }
double degrees(double x) { return x / kDegree; }
double radians(double x) { return x * kDegree; }
double remainderOf(double a, double b) { return std::fmod(a, b); }
double power(double a, double b) { return std::pow(a, b); }

int mantissa(lua_State* L) {
  int exponent;
  // Splits a number into a fraction from 0.5 up to 1 and a power of two: 8 gives 0.5 and 4,
  // because 0.5 * 2^4 is 8.
  lua_pushnumber(L, std::frexp(luaL_check_number(L, 1), &exponent));
  lua_pushnumber(L, exponent);
  return 2;
}

int scale(lua_State* L) {
  const double mantissa = luaL_check_number(L, 1);
  lua_pushnumber(L, std::ldexp(mantissa, luaL_check_int(L, 2)));
  return 1;
}

template <bool kLargest>
int best(lua_State* L) {
  const int count = lua_gettop(L);
  // Argument 1 is checked outside the loop, so a call without arguments is an error. For 3, 9, 4
  // with kLargest, found goes 3, 9, 9.
  double found = luaL_check_number(L, 1);
  for (int i = 2; i <= count; ++i) {
    const double n = luaL_check_number(L, i);
    if (kLargest ? n > found : n < found) found = n;
  }
  lua_pushnumber(L, found);
  return 1;
}

int random(lua_State* L) {
  // The remainder maps RAND_MAX to 0 and so keeps r below 1; otherwise the floor below could reach
  // high + 1.
  const double r = static_cast<double>(std::rand() % RAND_MAX) / RAND_MAX;
  const int count = lua_gettop(L);
  if (count == 0) {
    lua_pushnumber(L, r);
    return 1;
  }
  if (count > 2) lua_error(L, "wrong number of arguments");
  // With one argument, count is 1, so that argument is the upper end and the lower end is 1.
  const int low = count == 1 ? 1 : luaL_check_int(L, 1), high = luaL_check_int(L, count);
  luaL_arg_check(L, low <= high, count, "interval is empty");
  // The cast comes before the subtraction because high - low can overflow an int. For 3 and 5 with
  // r = 0.5 this gives 3 + floor(1.5) = 4.
  lua_pushnumber(L, low + std::floor(r * (static_cast<double>(high) - low + 1)));
  return 1;
}

int randomSeed(lua_State* L) {
  std::srand(static_cast<unsigned>(luaL_check_int(L, 1)));
  return 0;
}

constexpr luaL_reg kFunctions[] = {
    {"abs", apply<absolute>},
    {"acos", apply<arcCosine>},
    {"asin", apply<arcSine>},
    {"atan", apply<arcTangent>},
    {"atan2", applyTwo<arcTangent2>},
    {"ceil", apply<ceiling>},
    {"cos", apply<cosine>},
    {"deg", apply<degrees>},
    {"exp", apply<exponential>},
    {"floor", apply<floorOf>},
    {"frexp", mantissa},
    {"ldexp", scale},
    {"log", apply<logarithm>},
    {"log10", apply<logarithm10>},
    {"max", best<true>},
    {"min", best<false>},
    {"mod", applyTwo<remainderOf>},
    {"rad", apply<radians>},
    {"random", random},
    {"randomseed", randomSeed},
    {"sin", apply<sine>},
    {"sqrt", apply<root>},
    {"tan", apply<tangent>},
};

}  // namespace

extern "C" void lua_mathlibopen(lua_State* L) {
  luaL_openlib(L, kFunctions, static_cast<int>(std::size(kFunctions)));
  // arithmetic() has no built-in power and fails when no tag method is found, so numbers need this
  // one. It ignores the event name passed as third argument.
  lua_pushcfunction(L, applyTwo<power>);
  lua_settagmethod(L, LUA_TNUMBER, "pow");
  lua_pushnumber(L, std::numbers::pi);
  lua_setglobal(L, "PI");
}
