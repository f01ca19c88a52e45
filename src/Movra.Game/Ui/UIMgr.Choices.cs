namespace Movra.Game;

public partial class UIMgr
{
    /// <summary>A step routine whose result is the login platform that the player chose.</summary>
    public IEnumerator ShowLoginPlatformAsync()
    {
        var platform = "";
        ShowUI("SelectLoginPlatformUI", JsonTree.Create("cb", (UIEventCallback)(answer => platform = answer.GetString("login_platform"))));
        while (platform.Length == 0)
            yield return null;
        yield return platform;
    }
}
