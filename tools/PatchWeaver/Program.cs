using Mono.Cecil;

namespace Willowgate.PatchWeaver;

/// <summary>Puts a patch slot into each method of the client's patched folders (see `Folders`), so that a script can replace it in a released game. Called by
/// the build with the assembly that was just compiled and a list of its references.</summary>
static class Program
{
    static int Main(string[] args)
    {
        string program = args[0];
        using var resolver = new DefaultAssemblyResolver();
        foreach (string folder in File.ReadLines(args[1]).Select(file => Path.GetDirectoryName(file)!).Distinct())
            resolver.AddSearchDirectory(folder);
        var reading = new ReaderParameters { AssemblyResolver = resolver, ReadSymbols = true, InMemory = true };
        using var assembly = AssemblyDefinition.ReadAssembly(program, reading);
        var weaver = new Weaver(assembly.MainModule);
        if (weaver.Weave())
            Replace(assembly, program);
        Console.WriteLine($"patch slots: {weaver.Slots} methods, {weaver.LeftOut} left out");
        return 0;
    }

    /// <summary>Symbols first: a build that is interrupted between the two weaves again.</summary>
    static void Replace(AssemblyDefinition assembly, string program)
    {
        string folder = Directory.CreateTempSubdirectory("weave").FullName;
        string woven = Path.Combine(folder, Path.GetFileName(program));
        assembly.Write(woven, new WriterParameters { WriteSymbols = true });
        File.Move(Path.ChangeExtension(woven, ".pdb"), Path.ChangeExtension(program, ".pdb"), overwrite: true);
        File.Move(woven, program, overwrite: true);
        Directory.Delete(folder);
    }
}
