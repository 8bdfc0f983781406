namespace Willowgate;

/// What start-up needs of the resources. Null where there is nothing to fetch: everything then is in the install folder.
public interface IHotUpdate
{
    static IHotUpdate? Current { get; set; }

    /// Updates all required resources, with its own window and dialogs, and returns when the game may start.
    Task Run();

    /// Loads the local resources. False when that failed and may be retried.
    Task<bool> Prepare();

    /// Whether the server has got newer resources since the start.
    Task<bool> HasUpdate();

    /// Shows a picture of the start-up screens: the installed one at once, the server's when it arrives.
    void DownLoadPic(string name, Image picture);

    string ResourceVersion { get; }
}
