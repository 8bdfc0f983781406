using System.Collections;
using System.Reflection;
using System.Reflection.Emit;

namespace Engine;

/// <summary>Marks a private field or property that a template sets. Unless its type is nullable, a template
/// that leaves it null is reported.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class FieldAttribute : Attribute;

/// <summary>Marks a public field or property as runtime state: templates do not set it, clones do not copy it.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class OwnAttribute : Attribute;

/// <summary>A field, property or signal that a template may set and a clone copies.</summary>
abstract class Member(string name, Type type)
{
    const BindingFlags All = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    public string Name => name;
    public Type Type => type;
    public bool IsSignal => typeof(ISignal).IsAssignableFrom(type);

    /// <summary>A `[Field]` of a non-nullable reference type.</summary>
    public bool IsRequired { get; private set; }

    public abstract object? Get(object owner);
    public abstract void Set(object owner, object? value);
    public abstract void Copy(object from, object to);

    public bool IsCalled(string asked) =>
        asked.Length == name.Length && char.ToLowerInvariant(asked[0]) == char.ToLowerInvariant(name[0])
        && asked.AsSpan(1).SequenceEqual(name.AsSpan(1));

    /// <summary>All settable members of a component class or of a record inside one.</summary>
    public static Member[] Of(Type type)
    {
        var found = new List<Member>();
        if (type.BaseType is { } above && above != typeof(object) && above != typeof(Handle) && above != typeof(ValueType))
            found.AddRange(Of(above));
        foreach (var info in type.GetMembers(All))
        {
            if (info.IsDefined(typeof(OwnAttribute)) || info.Name.Contains('<', StringComparison.Ordinal))
                continue;
            bool marked = info.IsDefined(typeof(FieldAttribute));
            Member? member = info switch
            {
                FieldInfo field when (field.IsPublic || marked) && (!field.IsInitOnly || IsSignalType(field.FieldType)) =>
                    Make(typeof(FieldMember<>), field.FieldType, field),
                PropertyInfo property when property.GetMethod is { } get && property.GetIndexParameters().Length == 0
                    && (marked || (get.IsPublic && (property.SetMethod is { IsPublic: true } || IsSignalType(property.PropertyType)))) =>
                    Make(typeof(PropertyMember<,>), property.PropertyType, property),
                _ => null,
            };
            if (member is null)
                continue;
            member.IsRequired = marked && !member.Type.IsValueType && IsNonNullable(info);
            // An override or a `new` member replaces the one it hides.
            int hidden = found.FindIndex(other => other.Name == member.Name);
            if (hidden >= 0)
                found[hidden] = member;
            else
                found.Add(member);
        }
        return [.. found];
    }

    static bool IsNonNullable(MemberInfo info)
    {
        var context = new NullabilityInfoContext();
        return (info is FieldInfo field ? context.Create(field) : context.Create((PropertyInfo)info)).ReadState == NullabilityState.NotNull;
    }

    static bool IsSignalType(Type type) => typeof(ISignal).IsAssignableFrom(type);

    static Member Make(Type form, Type value, MemberInfo info)
    {
        Type made = form.GetGenericArguments().Length == 2 ? form.MakeGenericType(info.DeclaringType!, value) : form.MakeGenericType(value);
        return (Member)Activator.CreateInstance(made, info)!;
    }

    /// <summary>The value as the copy gets it: references into the copied tree point into the copy, lists
    /// are copied, the rest is shared.</summary>
    protected static T ForClone<T>(T value) => value switch
    {
        Handle handle => (T)(object)CloneMap.Of(handle),
        string => value,
        Array array => (T)(object)Copied(array),
        IList list => (T)Copied(list),
        _ => value,
    };

    static Array Copied(Array array)
    {
        var copy = (Array)array.Clone();
        if (!copy.GetType().GetElementType()!.IsPrimitive)
            for (int i = 0; i < copy.Length; i++)
                copy.SetValue(Item(copy.GetValue(i)), i);
        return copy;
    }

    static object Copied(IList list)
    {
        if (list.IsFixedSize || Activator.CreateInstance(list.GetType()) is not IList copy)
            return list;
        foreach (object? item in list)
            copy.Add(Item(item));
        return copy;
    }

    /// <summary>Records inside a list have members of their own.</summary>
    static object? Item(object? item)
    {
        switch (item)
        {
            case null or string or Delegate:
                return item;
            case Handle handle:
                return CloneMap.Of(handle);
        }
        Type type = item.GetType();
        if (type.IsValueType || type.GetConstructor(Type.EmptyTypes) is null)
            return item;
        object copy = Activator.CreateInstance(type)!;
        foreach (var member in Of(type))
            member.Copy(item, copy);
        return copy;
    }

    sealed class FieldMember<T> : Member
    {
        delegate ref T Place(object owner);

        readonly Place _place;

        public FieldMember(FieldInfo field) : base(field.Name, typeof(T))
        {
            var method = new DynamicMethod(field.Name, typeof(T).MakeByRefType(), [typeof(object)], field.Module, skipVisibility: true);
            var code = method.GetILGenerator();
            code.Emit(OpCodes.Ldarg_0);
            code.Emit(field.DeclaringType!.IsValueType ? OpCodes.Unbox : OpCodes.Castclass, field.DeclaringType);
            code.Emit(OpCodes.Ldflda, field);
            code.Emit(OpCodes.Ret);
            _place = method.CreateDelegate<Place>();
        }

        public override object? Get(object owner) => _place(owner);
        public override void Set(object owner, object? value) => _place(owner) = (T)value!;

        public override void Copy(object from, object to)
        {
            if (_place(from) is ISignal signal)
                ((ISignal)_place(to)!).BindLike(signal);
            else
                _place(to) = ForClone(_place(from));
        }
    }

    sealed class PropertyMember<TOwner, T>(PropertyInfo property) : Member(property.Name, typeof(T)) where TOwner : class
    {
        readonly Func<TOwner, T> _get = property.GetMethod!.CreateDelegate<Func<TOwner, T>>();
        readonly Action<TOwner, T>? _set = property.SetMethod?.CreateDelegate<Action<TOwner, T>>();

        public override object? Get(object owner) => _get((TOwner)owner);
        public override void Set(object owner, object? value) => _set?.Invoke((TOwner)owner, (T)value!);

        public override void Copy(object from, object to)
        {
            if (_get((TOwner)from) is ISignal signal)
                ((ISignal)_get((TOwner)to)!).BindLike(signal);
            else
                _set?.Invoke((TOwner)to, ForClone(_get((TOwner)from)));
        }
    }
}
