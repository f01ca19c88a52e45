namespace Movra.Game;

/// <summary>Lets the player browse his folders and select a picture file.</summary>
public class UIPictureFiles : XUI
{
    private Action<string>? _onPicked;

    public UIPictureFiles() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    /// <param name="onPicked">Called with the path of the selected file.</param>
    public static void Show(Action<string> onPicked) =>
        UIMgr.instance.ShowUI("PictureFilesUI", JsonTree.Create("cb", onPicked));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        _onPicked = e.ps.GetObject("cb") as Action<string>;
        string[] startFolders = [Environment.GetFolderPath(Environment.SpecialFolder.MyPictures),
            Environment.GetFolderPath(Environment.SpecialFolder.UserProfile)];
        ShowFolder(new DirectoryInfo(startFolders.FirstOrDefault(Directory.Exists, ".")));
    }

    private static List<FileSystemInfo> GetEntries(DirectoryInfo folder)
    {
        try
        {
            return [.. folder.EnumerateFileSystemInfos("*", new EnumerationOptions())
                .Where(static entry => entry is DirectoryInfo || PhotoMgr.IsPictureFile(entry.Name))
                .OrderBy(static entry => entry is FileInfo)
                .ThenBy(static entry => entry.Name, StringComparer.OrdinalIgnoreCase)];
        }
        catch (IOException)
        {
            return [];
        }
    }

    private void ShowFolder(DirectoryInfo folder)
    {
        var entries = GetEntries(folder);
        Object.SetText("folder", Markup.Escape(folder.FullName));
        Object.SetActive("none", entries.Count == 0);
        xButton("up").SetListener(() => ShowFolder(folder.Parent ?? folder));
        var files = xWidget<XScrollList>("files");
        files.SetUpdateItemCallback((index, row, _) =>
        {
            var entry = entries[index];
            row.SetText("Label", Markup.Escape(entry.Name));
            row.SetSprite("check", entry is FileInfo ? "photo" : "right");
            row.SetListener(entry is DirectoryInfo subfolder ? () => ShowFolder(subfolder) : () =>
            {
                CloseUI();
                _onPicked?.Invoke(entry.FullName);
            });
        });
        files.Resize(entries.Count);
        xWidget<ScrollView>("scroll").ResetPosition();
    }
}
