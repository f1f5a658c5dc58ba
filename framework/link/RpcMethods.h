#pragma once
#include "engine/base/Reflect.h"
#include "framework/core/Names.h"

namespace Lodestar {

// The methods that the server may call on a component of the client, listed by its client interface:
//
//     struct TimeClientRpc {
//         virtual void onGetServerTime(const SetServerTimeArguments& arguments) = 0;
//         static const RpcMethodTable& RpcMethods() {
//             static const RpcMethodTable table{RpcMethod<&TimeClientRpc::onGetServerTime>("onGetServerTime")};
//             return table;
//         }
//     };
//     module.Singleton<TimeComponent, Time, TimeClientRpc>();  module.Rpc<TimeClientRpc>("time");
struct RpcMethodTable {
    struct Method {
        std::string_view name;
        Engine::TypeGetter argument;      // nullptr: it has none
        std::shared_ptr<void> (*make)();  // an argument to be filled
        void (*call)(void* component, const void* argument);
    };
    std::vector<Method> methods;
    RpcMethodTable(std::initializer_list<Method> list) : methods(list) {}
    const Method* Find(std::string_view name) const {
        for (auto& method : methods)
            if (method.name == name)
                return &method;
        return nullptr;
    }
};

template <auto M> struct RpcCaller;
template <class C, void (C::*M)()> struct RpcCaller<M> {
    static constexpr Engine::TypeGetter argument = nullptr;
    static std::shared_ptr<void> Make() { return nullptr; }
    static void Call(void* component, const void*) { (static_cast<C*>(component)->*M)(); }
};
template <class C, class A, void (C::*M)(const A&)> struct RpcCaller<M> {
    static constexpr Engine::TypeGetter argument = &Engine::TypeOf<A>;
    static std::shared_ptr<void> Make() { return std::make_shared<A>(); }
    static void Call(void* component, const void* value) {
        (static_cast<C*>(component)->*M)(*static_cast<const A*>(value));
    }
};
template <auto M> RpcMethodTable::Method RpcMethod(std::string_view name) {
    return {name, RpcCaller<M>::argument, &RpcCaller<M>::Make, &RpcCaller<M>::Call};
}

// What a component name stands for.
struct RpcComponent {
    void* object;                   // as its client interface
    const RpcMethodTable* methods;  // nullptr: it has none
};

}
