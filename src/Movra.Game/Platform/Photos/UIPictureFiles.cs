namespace Movra.Game;

/// <summary>Lets the player walk through his folders and pick a picture file.</summary>
public class UIPictureFiles : XUI
{
    private Action<string>? _picked;

    public UIPictureFiles() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    /// <param name="picked">Hears the file's path.</param>
    public static void Show(Action<string> picked) =>
        UIMgr.instance.ShowUI("PictureFilesUI", JsonTree.Create("cb", picked));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        _picked = e.ps.GetObject("cb") as Action<string>;
        string[] places = [Environment.GetFolderPath(Environment.SpecialFolder.MyPictures),
            Environment.GetFolderPath(Environment.SpecialFolder.UserProfile)];
        Enter(new DirectoryInfo(places.FirstOrDefault(Directory.Exists, ".")));
    }

    private static List<FileSystemInfo> Entries(DirectoryInfo folder)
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

    private void Enter(DirectoryInfo folder)
    {
        var entries = Entries(folder);
        Object.SetText("folder", Markup.Escape(folder.FullName));
        Object.SetActive("none", entries.Count == 0);
        xButton("up").SetListener(() => Enter(folder.Parent ?? folder));
        var files = xWidget<XScrollList>("files");
        files.SetUpdateItemCallback((index, row, _) =>
        {
            var entry = entries[index];
            row.SetText("Label", Markup.Escape(entry.Name));
            row.SetSprite("check", entry is FileInfo ? "photo" : "right");
            row.SetListener(entry is DirectoryInfo inner ? () => Enter(inner) : () =>
            {
                CloseUI();
                _picked?.Invoke(entry.FullName);
            });
        });
        files.Resize(entries.Count);
        xWidget<ScrollView>("scroll").ResetPosition();
    }
}
