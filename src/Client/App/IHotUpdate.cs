namespace Willowgate;

/// <summary>What start-up needs of the resources. Null where there is nothing to fetch: everything then is in the install folder.</summary>
public interface IHotUpdate
{
    static IHotUpdate? Current { get; set; }

    /// <summary>Updates all required resources, with its own window and dialogs, and returns when the game may start.</summary>
    Task Run();

    /// <summary>Loads the local resources. False when that failed and may be retried.</summary>
    Task<bool> Prepare();

    /// <summary>Whether the server has got newer resources since the start.</summary>
    Task<bool> HasUpdate();

    /// <summary>Shows a picture of the start-up screens: the installed one at once, the server's when it arrives.</summary>
    void DownLoadPic(string name, Image picture);

    string ResourceVersion { get; }
}
