using System.Reflection;

namespace Willowgate.Gallery;

/// <summary>Marks a method that makes one scene. With a `SceneObject` parameter it builds something small below that object. With a `Driver` parameter it plays
/// the game up to the moment to be shown: `game.Enter(); game.Open&lt;UISocial>();`.</summary>
[AttributeUsage(AttributeTargets.Method)]
sealed class SceneAttribute(string name) : Attribute
{
    public string Name => name;

    /// <summary>When its picture is taken; a played scene waits by itself.</summary>
    public float Seconds { get; set; } = 1;

    /// <summary>Stands on a patch of ground before the game's camera, not in the interface.</summary>
    public bool World { get; set; }

    /// <summary>A played scene is also drawn by the software rasteriser, and the two pictures are compared. Other scenes always are.</summary>
    public bool ComparesPainting { get; set; }
}

/// <summary>One scene of the gallery.</summary>
sealed record Scene(string Name, float Seconds, bool World, MethodInfo? Method, bool ComparesPainting = false)
{
    /// <summary>All scenes, by name.</summary>
    public static IReadOnlyList<Scene> All { get; } = [.. Marked<SceneAttribute>()
        .Select(found => new Scene(found.Mark.Name, found.Mark.Seconds, found.Mark.World, found.Method, found.Mark.ComparesPainting))
        .OrderBy(scene => scene.Name, StringComparer.Ordinal)];

    public bool IsPlayed => Method?.GetParameters()[0].ParameterType == typeof(Driver);

    /// <summary>Builds the scene in a client that has been reset and has no saved data. `End` the result before the next scene.</summary>
    public ClientHost Begin()
    {
        App.Reset();
        foreach (string file in Files.List(Files.Data, whole: true))
            Files.Delete(file);
        var host = IsPlayed ? new Driver(null) : new ClientHost(null);
        Maths.Seed(1);
        Screen.Drawn = !Clock.ByHand;
        try
        {
            object argument = IsPlayed ? host : Stage.Build(World);
            Method?.Invoke(null, BindingFlags.DoNotWrapExceptions, null, [argument], null);
        }
        catch (Exception e)
        {
            // Whatever a scene throws is reported as its error.
            Log.Exception(e);
        }
        return host;
    }

    /// <summary>Begins the scene and runs it up to the moment of its picture.</summary>
    public ClientHost Play()
    {
        var host = Begin();
        for (int i = 0; i < (IsPlayed ? 0 : Seconds * 60); i++)
        {
            App.Step();
            BackgroundWork.WaitUntilIdle();
        }
        return host;
    }

    /// <summary>Prints what is wrong with each scene, and returns how many have failed.</summary>
    public static int Report(IEnumerable<Scene> scenes, Func<Scene, string> faultOf)
    {
        int failed = 0;
        foreach (var scene in scenes)
        {
            string fault = faultOf(scene);
            if (fault != "")
                failed++;
            Console.WriteLine(fault == "" ? $"ok     {scene.Name}" : $"FAILED {scene.Name}: {fault}");
        }
        return failed;
    }

    /// <summary>The errors of the scene, else the faults that are given, else "".</summary>
    public static string End(ClientHost? host, params string[] faults)
    {
        try
        {
            host?.Dispose();
            return string.Concat(faults.Select(fault => $"\n    {fault}"));
        }
        catch (DriverException e)
        {
            return e.Message;
        }
    }

    public bool StartsWith(string prefix) => Name.StartsWith(prefix, StringComparison.Ordinal);

    /// <summary>The methods of this program that have the attribute.</summary>
    public static IEnumerable<(T Mark, MethodInfo Method)> Marked<T>() where T : Attribute =>
        from type in typeof(Scene).Assembly.GetTypes()
        from method in type.GetMethods(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
        let mark = method.GetCustomAttribute<T>()
        where mark is not null
        select (mark, method);
}
