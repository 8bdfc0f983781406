using System.Reflection;

namespace Willowgate.Tests.WholeGame;

/// <summary>An earlier folder reaches a later one through a seam, which holds null or a stand-in until the later one fills it.</summary>
public sealed class SeamTests : InGame
{
    const BindingFlags Static = BindingFlags.Public | BindingFlags.Static | BindingFlags.FlattenHierarchy;

    static readonly string[] s_noSeams =
    [
        // The first value is the real one.
        $"{nameof(IPlatformServices)}.{nameof(IPlatformServices.Current)}",
        // Only an installed game has updates, and reads from them.
        $"{nameof(IHotUpdate)}.{nameof(IHotUpdate.Current)}",
        $"{nameof(LuaComponent)}.{nameof(LuaComponent.ReadModule)}",
        $"{nameof(Configure)}.{nameof(Configure.Read)}",
        // Set while one dialog is open.
        $"{nameof(CommonHint)}.{nameof(CommonHint.InsteadOfClosing)}",
    ];

    [Fact]
    public void No_seam_holds_a_stand_in_once_the_game_runs()
    {
        var seams = Seams().Where(seam => !s_noSeams.Contains(seam.Name)).Select(seam => (seam.Name, seam.Read, StandIn: seam.Read())).ToList();
        Assert.Contains(seams, seam => seam.Name == $"{nameof(IStage)}.{nameof(IStage.Current)}");

        Enter();

        string[] unfilled = [.. seams.Where(seam => seam.Read() is not { } value || value.Equals(seam.StandIn)).Select(seam => seam.Name)];
        Assert.True(unfilled.Length == 0, $"Nobody fills {string.Join(", ", unfilled)}.");
    }

    /// <summary>The `Current` of interfaces, and the delegates that anybody may set on a class or on its one instance.</summary>
    static IEnumerable<(string Name, Func<object?> Read)> Seams() =>
        from type in typeof(Game).Assembly.GetTypes()
        where !type.ContainsGenericParameters
        let instance = type.BaseType?.Name == typeof(SingleInstance<>).Name ? type.GetProperty("instance", Static) : null
        from property in type.GetProperties()
        where property is { SetMethod.IsPublic: true } && (property.SetMethod.IsStatic || instance is not null)
        where type.IsInterface || property.PropertyType.IsAssignableTo(typeof(Delegate))
        select ($"{type.Name}.{property.Name}", new Func<object?>(() => property.GetValue(instance?.GetValue(null))));
}
