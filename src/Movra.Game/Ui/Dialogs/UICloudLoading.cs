namespace Movra.Game;

/// <summary>Clouds that hide the change from one scene to another.</summary>
public class UICloudLoading : XUI
{
    /// <summary>The routine ends when the clouds hide the scene.</summary>
    /// <param name="autoClose">They open again by themselves.</param>
    public static IEnumerator ShowUIAsync(bool autoClose)
    {
        yield break;
    }

    /// <summary>The clouds open again.</summary>
    public static void NoticeProcessFinish()
    {
    }
}
