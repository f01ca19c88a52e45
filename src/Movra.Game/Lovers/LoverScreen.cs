namespace Movra.Game;

/// <summary>Base class of the screens about companions and children.</summary>
public abstract class LoverScreen : PlayerScreen
{
    protected const string HallMusic = "sound/bgm/HG1";
    protected const string TextureFolder = "texture/lover/";

    /// <summary>
    /// The value of the rule "unlock_child" that keeps the children's screen locked at any castle level.
    /// </summary>
    private const int NeverUnlocked = 99;

    private const int SpeechSeconds = 5;
    private const string PreviewScene = "preview_lover";

    private AudioSource? m_voice;

    protected static LoverController Lovers => LoverController.Instance;

    /// <summary>The message that explains why the children's screen is locked; null if it is unlocked.</summary>
    protected static string? ChildrenLockReason => Rules.GetInt("unlock_child") switch
    {
        NeverUnlocked => "word_funnOpen",
        var level when City.GetBuildLv("B1") < level => Text("family_child_unlock", level),
        _ => null,
    };

    /// <summary>The id of the companion, child or house that the screen shows.</summary>
    protected string ShownId => Args.GetString("id");

    protected XModelPreviewer Figure => xWidget<XModelPreviewer>("girlModel");

    public override void OnClose(XEvent e)
    {
        base.OnClose(e);
        StopAllRoutines();
    }

    /// <summary>Returns a value with its markup escaped. Needed for names, which players choose themselves.</summary>
    protected static string Escaped(JsonTree record, string key) => Markup.Escape(record.GetString(key));

    protected static string FormatDate(int time) =>
        TimeMgr.instance.UnixTimeStampToDateTime(time).ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    protected static AudioSource? PlayAtVoiceVolume(string name) =>
        UIMgr.instance.PlaySound("sound/" + name, OtherManager.Voice_ZhuangYuan);

    protected static void PlayMusic(string name) => GlobalManager.instance.PlayBackGroundMusic(name);

    protected static bool IsGuidedBy(TASK_SUB_TYPE task) => TaskManager.instance.waitTask?.type == (int)task;

    /// <summary>
    /// Ends a task's guidance to this screen. Also shows the queues on the main screen again, which were hidden during
    /// the guidance.
    /// </summary>
    protected static void EndGuidance(TASK_SUB_TYPE task)
    {
        if (!IsGuidedBy(task))
            return;
        Player.FireEvent(CommonEventName.Show_MainUI_Queue_View, JsonTree.Create("isShow", true));
        TaskManager.instance.waitTask = null;
    }

    /// <summary>Shows a texture in a picture. If the texture doesn't exist, the picture stays unchanged.</summary>
    protected static void ShowPicture(SceneObject parent, string pictureName, string path)
    {
        if (ResourceManager.LoadTexture(TextureFolder + path) is { } texture)
            parent.GetWidget<Picture>(pictureName).Texture = texture;
    }

    protected static void ShowModel(XModelPreviewer previewer, string model)
    {
        previewer.PreviewModel(PreviewScene, model, 1, "", true, null);
        previewer.previewNode?.CheckAddComponent<feiziModelSet>();
        previewer.demoAnimList = ["Dance"];
    }

    protected static void ShowChild(XModelPreviewer previewer, JsonTree child)
    {
        ShowModel(previewer, "models/figure/" + LoverController.GetLookName(child));
        previewer.demoAnimList = ["Happy"];
    }

    protected static void ShowPortrait(SceneObject cell, JsonTree child) =>
        cell.SetSprite("icon", "portrait_" + LoverController.GetLookName(child));

    /// <summary>Updates a progress bar made from the template "sharebar".</summary>
    protected internal static void ShowProgress(SceneObject parent, string barName, float value, int max)
    {
        parent.GetWidget<ProgressBar>(barName).Value = value / Math.Max(1, max);
        parent.Need(barName).SetText("Label", NumberFormat.Fraction((long)value, (long)max));
    }

    protected static string GenderIcon(JsonTree child) =>
        child.GetInt("Gender") == 1 ? "icon_nanfuhao" : "icon_nvfuhao";

    protected static void SetGrey(SceneObject? target, bool isGrey) => target!.GetComponent<Widget>().SetGrey(isGrey);

    protected void PointIfGuided(TASK_SUB_TYPE task, string buttonName)
    {
        if (IsGuidedBy(task))
            PointAt(buttonName, ArrowDirection.NONE);
    }

    protected void OpenChildren()
    {
        if (ChildrenLockReason is { } reason)
        {
            ShowMessage(reason);
            return;
        }
        CloseUI();
        UILoverChild.Show();
    }

    /// <summary>Runs an action after a delay, unless the screen closes first.</summary>
    protected void RunAfter(float seconds, Action action) => DelayCall(seconds, _ => action(), uiName);

    protected void PlayVoice(string clip)
    {
        StopVoice();
        m_voice = PlayAtVoiceVolume("en/" + clip);
    }

    protected void StopVoice()
    {
        if (m_voice != null)
            m_voice.Stop();
        m_voice = null;
    }

    /// <summary>Plays a spoken line, and shows its text in the speech bubble "talk" for a few seconds.</summary>
    protected void Say(string line, string clip)
    {
        PlayVoice(clip);
        SetActive("talk", true);
        SetText("talk", Text(line));
        TimerMgr.instance.SetDelayTimer(this, uiName + "Talk", SpeechSeconds, () => SetActive("talk", false));
    }
}
