namespace Movra.Game;

/// <summary>Base of the screens of companions and children.</summary>
public abstract class LoverScreen : PlayerScreen
{
    protected const string HallMusic = "sound/bgm/HG1";
    protected const string Pictures = "texture/lover/";

    /// <summary>As the castle level that opens the children: never.</summary>
    private const int NeverOpen = 99;

    private const int SpeechSeconds = 5;
    private const string Stage = "preview_lover";

    private AudioSource? m_voice;

    protected static LoverController Lovers => LoverController.Instance;

    /// <summary>Why the children's screen is closed; null when it is open.</summary>
    protected static string? ChildrenLock => Rules.GetInt("unlock_child") switch
    {
        NeverOpen => "word_funnOpen",
        var level when City.GetBuildLv("B1") < level => Text("family_child_unlock", level),
        _ => null,
    };

    /// <summary>The companion or child that the screen was opened for.</summary>
    protected string ShownId => Args.GetString("id");

    protected XModelPreviewer Figure => xWidget<XModelPreviewer>("girlModel");

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        StopAllRoutines();
    }

    /// <summary>Players name their children and themselves.</summary>
    protected static string Escaped(JsonTree record, string key) => Markup.Escape(record.GetString(key));

    protected static string DateOf(int time) =>
        TimeMgr.instance.UnixTimeStampToDateTime(time).ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    protected static AudioSource? PlayInHall(string name) =>
        UIMgr.instance.PlaySound("sound/" + name, OtherManager.Voice_ZhuangYuan);

    protected static void PlayMusic(string name) => GlobalManager.instance.PlayBackGroundMusic(name);

    protected static void PlayCityMusic() => PlayMusic(ConfigManager.misc.GetString("bgm_main"));

    protected static bool IsLedThrough(TASK_SUB_TYPE task) => TaskManager.instance.waitTask?.type == (int)task;

    /// <summary>The main screen has hidden its queues to point the way here.</summary>
    protected static void EndLead(TASK_SUB_TYPE task)
    {
        if (!IsLedThrough(task))
            return;
        Player.FireEvent(CommonEventName.Show_MainUI_Queue_View, JsonTree.Create("isShow", true));
        TaskManager.instance.waitTask = null;
    }

    /// <summary>A missing texture leaves the picture as it is.</summary>
    protected static void ShowPicture(SceneObject scope, string picture, string path)
    {
        if (ResourceManager.LoadTexture(Pictures + path) is { } texture)
            scope.GetWidget<Picture>(picture).Texture = texture;
    }

    protected static void ShowModel(XModelPreviewer view, string model)
    {
        view.PreviewModel(Stage, model, 1, "", true, null);
        view.previewNode?.CheckAddComponent<feiziModelSet>();
        view.demoAnimList = ["Dance"];
    }

    protected static void ShowChild(XModelPreviewer view, JsonTree child)
    {
        ShowModel(view, "models/figure/" + LoverController.LookOf(child));
        view.demoAnimList = ["Happy"];
    }

    protected static void PaintChild(SceneObject cell, JsonTree child) =>
        cell.SetSprite("icon", "portrait_" + LoverController.LookOf(child));

    /// <summary>Fills a kit part "sharebar".</summary>
    protected internal static void ShowProgress(SceneObject scope, string bar, float part, int whole)
    {
        scope.GetWidget<ProgressBar>(bar).Value = part / Math.Max(1, whole);
        scope.Need(bar).SetText("Label", NumberFormat.Fraction((long)part, (long)whole));
    }

    protected static string GenderIcon(JsonTree child) =>
        child.GetInt("Gender") == 1 ? "icon_nanfuhao" : "icon_nvfuhao";

    protected static void Grey(SceneObject? target, bool isGrey) => target!.GetComponent<Widget>().SetGrey(isGrey);

    protected void PointIfLed(TASK_SUB_TYPE task, string button)
    {
        if (IsLedThrough(task))
            PointAt(button, ArrowDirection.NONE);
    }

    protected void OpenChildren()
    {
        if (ChildrenLock is { } reason)
        {
            ShowMessage(reason);
            return;
        }
        CloseUI();
        UILoverChild.Show();
    }

    /// <summary>Dropped when the screen closes.</summary>
    protected void After(float seconds, Action step) => DelayCall(seconds, _ => step(), uiName);

    protected void Voice(string clip)
    {
        Hush();
        m_voice = PlayInHall("en/" + clip);
    }

    protected void Hush()
    {
        if (m_voice != null)
            m_voice.Stop();
        m_voice = null;
    }

    /// <summary>Shows a line in the bubble "talk" for a while.</summary>
    protected void Say(string line, string clip)
    {
        Voice(clip);
        SetActive("talk", true);
        SetText("talk", Text(line));
        TimerMgr.instance.SetDelayTimer(this, uiName + "Talk", SpeechSeconds, () => SetActive("talk", false));
    }
}
