namespace Movra.Game;

/// <summary>The events of the next two weeks, as lines along the days.</summary>
public class UIActivityDate : EventScreen
{
    public const string Screen = "ActivityDateUI", ANCIENT_NOTICE = "ANCIENT_NOTICE";

    private const int ONE_DAY_WIDGTH = 100, ExpeditionPreview = 2 * ZubActivityController.SecondsPerDay;

    private static readonly string[] s_openBeforeStart =
        ["ANCIENT", ANCIENT_NOTICE, "CROSS_WAR", "WORLD_BOSS", EventEntrance.Rebels, "BITEFIGHT",
            EventEntrance.Expedition];

    private List<ActivityData> m_activeList = [];

    /// <summary>The seconds until the first line says something else.</summary>
    private int m_untilNews;

    private ScrollView Bands => xWidget<ScrollView>("DateG/panel");

    public static void Show(string show_arrow = "") => Player.GetActivityController().ActivityCalendar(reply =>
    {
        reply["show_arrow"] = show_arrow;
        UIMgr.instance.ShowUI(Screen, reply);
    });

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("calendar");
        UpdateUI(e.ps.GetSubJsonTree("data") ?? Store.GetSubJsonTree("activityCalendar.data"));
        Bands.ResetPosition();
        if (xSubObject("BtnIconXlist").Find("btn_" + e.ps.GetString("show_arrow")) is { } button)
            ArrowManager.ShowArrowAtObj(button, ArrowDirection.LEFT, "", 0, null);
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedPoints.SetEventListener("activityCalendar", this, _ => CheckPoint());
        RedrawOn(CheckPoint, "group");
        var (buttons, days) = (xWidget<ScrollView>("BtnIconG/panel"), xWidget<ScrollView>("DaysG/panel"));
        Bands.Moved = () =>
        {
            Follow(buttons, Bands, Vector2.UnitY);
            Follow(days, Bands, Vector2.UnitX);
        };
        buttons.Moved = () => Follow(Bands, buttons, Vector2.UnitY);
        days.Moved = () => Follow(Bands, days, Vector2.UnitX);
    }

    private static void Follow(ScrollView view, ScrollView leader, Vector2 axis)
    {
        if ((view.Panel.ClipOffset - leader.Panel.ClipOffset) * axis is var way && way.LengthSquared() > 0.01f)
            view.MoveRelative(way);
    }

    private static DateTime DateOf(int time) => TimeMgr.instance.UnixTimeStampToDateTime(time);

    private static JsonTree FeatureOf(ActivityData entry) => Table("f_funtion_unlock_h5", entry.Key);

    private static bool IsBattlefield(ActivityData entry) =>
        entry.Key == EventEntrance.Expedition && GlobalManager.SELF_IN_ANCIENT;

    /// <summary>Empty for an entry that this client doesn't know, which is left out.</summary>
    private static string IconOf(ActivityData entry)
    {
        var icon = EventEntrance.Of(entry.Key).Icon is { Length: > 0 } own ? own : FeatureOf(entry).GetString("icon");
        if (XStyleMgr.instance.CheckSpriteName(icon))
            return icon;
        GlobalManager.LogException(new KeyNotFoundException("Unknow Activity Key: " + entry.Key));
        return "";
    }

    private static List<ActivityData> GetSortDataList(JsonTree? calendar)
    {
        var entries = calendar.SubTrees().Select(static entry => new ActivityData(entry.Key, entry.Row))
            .Where(static entry =>
                (entry.IsPermanent || entry.Periods.Count > 0 || IsBattlefield(entry)) && IconOf(entry).Length > 0)
            .OrderBy(static entry => entry.data.GetInt("sort")).ToList();
        if (Store.GetInt("ancient_trailer") == 1 && Player.GetWorldController().GetAncientStartTime() <= 0)
        {
            var open = Table("f_funtion_unlock_h5", ANCIENT_NOTICE).GetInt("open");
            entries.Insert(0, new ActivityData("100000", JsonTree.Create("key", ANCIENT_NOTICE, "open", open)));
        }
        return entries;
    }

    /// <summary>The key of what is told about a period, and the seconds until that changes.</summary>
    private static (string Key, int Seconds) StateOf(JsonTree period)
    {
        var (now, start, end) = (period.GetInt("now"), period.GetInt("startTime"), period.GetInt("endTime"));
        if (period.GetInt("status") == 1)
            return end > now
                ? ("dekaron_tips5", end - now)
                : ("activity_alreadyEnd", period.GetInt("showEndTime") - now);
        return end < now ? ("activity_alreadyEnd", 0)
            : now < start - period.GetInt("preTime") ? ("holycity_44", 0)
            : ("word_StartSoon", start - now);
    }

    private void UpdateUI(JsonTree? calendar)
    {
        m_untilNews = int.MaxValue;
        m_activeList = GetSortDataList(calendar);
        List("BtnIconXlist").Fill(m_activeList, ShowButton);
        List("ContontXlist").Fill(m_activeList, ShowBand);
        List("DateXlist").Fill(Enumerable.Range(0, ActivityData.MAX_TL_LENGTH), static (head, day) =>
        {
            var date = DateOf(Now).AddDays(day);
            head.SetText("top", XDateEx.GetWeekSortDay(date));
            head.SetText("buttom", $"{date:M.d}");
            head.GetWidget<Sprite>("bg")
                .SetSpriteName(day == 0 ? "image_rilitianshu_anxia" : "image_rilitianshu_moren");
        });
        CheckPoint();
        // Many lines end at the same midnight.
        if (m_untilNews < int.MaxValue)
            RefreshAfter(m_untilNews, Renew);
    }

    private void ShowButton(SceneObject button, ActivityData entry)
    {
        var name = FeatureOf(entry).GetString("name");
        button.Name = "btn_" + entry.Key;
        button.GetWidget<Sprite>("Icon").SetSpriteName(IconOf(entry));
        button.SetText("Label",
            Text(IsBattlefield(entry) ? "battlefield_expedition" : name.Length > 0 ? name : "word_" + entry.Key));
        button.SetListener(() => Enter(entry));
    }

    private void ShowBand(SceneObject band, ActivityData entry)
    {
        var locked = entry.CheckUnlock();
        var lines = band.Need("lines");
        if (entry.IsPermanent)
        {
            var text = locked ?? Text(entry.Key == EventEntrance.Dig ? "ALCHEMY_lott_event" : "dekaron_tips4");
            AddLine((0, ActivityData.MAX_TL_LENGTH), Text("word_Processing"), text, entry.data.GetInt("countDown"),
                locked is null);
            return;
        }
        foreach (var period in entry.Periods)
        {
            var (start, end) = (DateOf(period.GetInt("startTime")), DateOf(period.GetInt("showEndTime")));
            var isShown = locked is null || entry.IsNewcomerLocked && period.GetInt("startTime") >= entry.LockedUntil;
            var (state, seconds) = isShown ? StateOf(period) : ("", 0);
            AddLine(
                ActivityData.SpanOf(DateOf(period.GetInt("now")), start, end),
                $"{start:M.d} - {end.AddSeconds(-1):M.d}", isShown ? Text(state) : locked!, seconds,
                isShown && period.GetInt("status") == 1);
        }

        void AddLine((int Offset, int Length) days, string title, string text, int seconds, bool isOpen)
        {
            if (days.Length < 1)
                return;
            var line = xSubObject("timeLine").Clone(lines);
            line.SetActive(true);
            var frame = line.Need<Widget>();
            (frame.Left, frame.Width) = (days.Offset * ONE_DAY_WIDGTH, days.Length * ONE_DAY_WIDGTH);
            line.GetWidget<Sprite>("ContentLine")
                .SetSpriteName(isOpen ? "bg_huodongzhongxin_lvdi" : "bg_huodongzhongxin_huangdi");
            line.SetText("TitleLabel", title);
            line.SetText("ContontLabel", text);
            // Without a clock below it, a text may have more lines.
            var label = line.GetWidget<Label>("ContontLabel");
            if (seconds <= 0)
                (label.SingleLine, label.Height) = (false, 56);
            line.RunClock("xcountdown", seconds);
            if (seconds > 0)
                m_untilNews = Math.Min(m_untilNews, seconds);
            line.SetListener(() => Enter(entry));
        }
    }

    private void Renew() =>
        Player.GetActivityController().ActivityCalendar(WhileOpen(reply => UpdateUI(reply.GetSubJsonTree("data"))));

    private void CheckPoint()
    {
        foreach (var (i, entry) in m_activeList.Index())
        {
            List("BtnIconXlist")[i].Object.SetGuidePoint(
                entry.CheckUnlock() is null
                    && (Player.GetActivityController().IsNews(entry.data)
                        || RedPoints.IsNeedHandle("activityCalendar." + entry.Key)));
        }
    }

    private void Enter(ActivityData entry)
    {
        var key = entry.Key;
        var start = entry.FirstPeriod.GetInt("startTime");
        if (entry.data.GetInt("redTip") == 1)
        {
            Player.GetActivityController().UpdateCalendarRedTips(entry.id, start, WhileOpen(_ =>
            {
                entry.data["redTip"] = 0;
                CheckPoint();
            }));
        }
        var hasLockBox = entry.IsNewcomerLocked && (key == EventEntrance.Expedition || EventEntrance.IsPeriod(key));
        if (!hasLockBox && entry.CheckUnlock() is { } locked)
        {
            ShowMessage(locked);
        }
        else if (!entry.IsPermanent && entry.FirstPeriod.GetInt("status") == 0 && !s_openBeforeStart.Contains(key))
        {
            ShowMessage("activity_notStart");
            if (List("ContontXlist")[m_activeList.IndexOf(entry)].Object.FindDeep("ContentLine") is { } line)
                Bands.Show(line);
        }
        else if (hasLockBox)
        {
            UIMgr.instance.ShowCrossKLockedMessageBox("notice_immigrate_attend", entry.LockedUntil);
        }
        else if (key == EventEntrance.Expedition)
        {
            UIExpedition.Show(start - Now is <= 0 or > ExpeditionPreview, start);
        }
        else if (key == EventEntrance.Rebels && Store.GetString("group.gid").Length == 0)
        {
            ShowMessage(Text("unlock_condition", Text("Maincity_202")));
        }
        else if (key == "PUZZLE")
        {
            UIPuzzle.Show(entry.data);
            CloseUI();
        }
        else
        {
            EventEntrance.Of(key).Open?.Invoke();
        }
    }
}
