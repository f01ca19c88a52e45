namespace Movra.Game;

// For those who make models: it walks through many of them, one a second.
public partial class XModelPreviewer
{
    private static readonly string[] s_monsters =
    [
        "niutouren_1", "niutouren_3", "niutouren_2", "rongyanjuren", .. Numbered("xiyifashi", 4),
        .. Numbered("silingfashi", 3), "kulouxiaobing", .. Numbered("kuloufashi", 4), .. Numbered("kulouzhanshi", 4),
        .. Numbered("kulouwang", 4), .. Numbered("laohulieren", 4), .. Numbered("baoxiangguai", 2),
    ];

    /// <summary>Shows every hero that the player could have.</summary>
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

    /// <summary>Writes a picture of each monster to the folder of the player's data.</summary>
    public void SaveMonsterPng() => StartRoutine(__SaveMonsterPng());

    /// <summary>Writes the present picture to the folder of the player's data, under the model's name.</summary>
    public void SavePng()
    {
        if (m_loadModel.value is { } shown)
            SavePicture(shown.Name);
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
