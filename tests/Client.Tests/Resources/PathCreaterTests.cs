namespace Willowgate.Tests.Resources;

public sealed class PathCreaterTests
{
    [Fact]
    public void Folders_are_listed_level_by_level()
    {
        string root = Directory.CreateTempSubdirectory("willowgate").FullName;
        PathCreater.CreatePathHaveFileName(At("a/deep/x.txt"));
        PathCreater.CreatePathHaveFileName(At("b/y.txt"));
        File.WriteAllText(At("a/deep/x.txt"), "");
        string[] folders = PathCreater.GetDirs(root);
        Assert.Equal([At("a"), At("b"), At("a/deep"), root], folders.Take(2).Order().Concat(folders.Skip(2)));
        Assert.Equal([At("a/deep/x.txt")], PathCreater.GetFiles(folders));
        Directory.Delete(root, recursive: true);

        string At(string name) => Path.GetFullPath(name, root);
    }
}
