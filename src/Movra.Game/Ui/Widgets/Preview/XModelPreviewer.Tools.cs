namespace Movra.Game;

// Tools for checking many models and for saving pictures of them.
public partial class XModelPreviewer
{
    private static readonly string[] s_monsters =
    [
        "niutouren_1", "niutouren_3", "niutouren_2", "rongyanjuren", .. Numbered("xiyifashi", 4),
        .. Numbered("silingfashi", 3), "kulouxiaobing", .. Numbered("kuloufashi", 4), .. Numbered("kulouzhanshi", 4),
        .. Numbered("kulouwang", 4), .. Numbered("laohulieren", 4), .. Numbered("baoxiangguai", 2),
    ];

    /// <summary>Shows every hero for one second.</summary>
    public IEnumerator Test()
    {
        Log.Info("start model preview test");
        foreach (var hero in GlobalManager.main_actor?.FindHeroController()?.GetAllHeros(static _ => true) ?? [])
        {
            PreviewModel(hero.GetString("res_path"), 1, "");
            yield return Wait.Seconds(1);
        }
        Log.Info("end  model preview test");
    }

    /// <summary>Saves a picture of each monster in the player's data folder.</summary>
    public void SaveMonsterPng() => StartRoutine(__SaveMonsterPng());

    /// <summary>Saves the current picture in the player's data folder, named after the model.</summary>
    public void SavePng()
    {
        if (m_loadModel.value is { } modelRoot)
            SavePicture(modelRoot.Name);
    }

    private IEnumerator __SaveMonsterPng()
    {
        foreach (var name in s_monsters)
        {
            prefixAnimName = "";
            PreviewModel(name, 1, "");
            yield return Wait.Seconds(1);
            SavePicture("icon_" + name);
        }
    }

    private void SavePicture(string name)
    {
        if (m_camera != null)
        {
            m_camera.Object.CheckAddComponent<CameraScreenCapture>()
                .SaveRenderTexture(Path.Combine(GameHost.Current.Options.DataFolder, name + ".png"), "png");
        }
    }

    private static IEnumerable<string> Numbered(string name, int count) =>
        Enumerable.Range(1, count).Select(i => $"{name}_{i}");
}
