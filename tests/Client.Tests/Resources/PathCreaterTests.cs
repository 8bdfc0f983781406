namespace Willowgate.Tests.Resources;

public sealed class PathCreaterTests
{
    [Fact]
    public void Folders_are_listed_level_by_level()
    {
        string root = Directory.CreateTempSubdirectory("willowgate").FullName;
        PathCreater.CreatePathHaveFileName(root + "/a/deep/x.txt");
        PathCreater.CreatePathHaveFileName(root + "/b/y.txt");
        File.WriteAllText(root + "/a/deep/x.txt", "");
        string[] folders = PathCreater.GetDirs(root);
        Assert.Equal([$"{root}/a", $"{root}/b", $"{root}/a/deep", root], folders.Take(2).Order().Concat(folders.Skip(2)));
        Assert.Equal([$"{root}/a/deep/x.txt"], PathCreater.GetFiles(folders));
        Directory.Delete(root, recursive: true);
    }
}
