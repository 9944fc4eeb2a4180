using System.Numerics;
using System.Text;
using Varrowmede.Engine.Input;

namespace Varrowmede.Engine.Ui;

/// <summary>What players type into: a line, or several when the label wraps.</summary>
public sealed class TextField : Control, IPressHandler
{
    private int caret;
    private float shift;

    /// <summary>Called with each change that is typed.</summary>
    public List<Action<string>> Changed { get; } = [];

    /// <summary>Called with Enter or Escape, and when the field is left otherwise.</summary>
    public List<Action<string>> Ended { get; } = [];

    public string Value
    {
        get;
        set
        {
            field = value;
            caret = value.Length;
            Show();
        }
    } = "";

    /// <summary>Most characters; 0: any number.</summary>
    public int MaxLength { get; set; }

    /// <summary>Shows dots in the place of what is typed.</summary>
    public bool IsSecret { get; set; }

    /// <summary>Shows what is typed.</summary>
    public Text? Label { get; set; }

    /// <summary>Shown while nothing is typed.</summary>
    public Text? Hint { get; set; }

    /// <summary>Marks the place where the next character goes. Lies in the label, at its left end.</summary>
    public Rect? Caret { get; set; }

    /// <summary>Whether typed text goes to this field.</summary>
    public bool HasFocus => Host.Service<TextFocus>().Field == this;

    public void Focus()
    {
        if (CanInteract)
            Host.Service<TextFocus>().MoveTo(this);
    }

    public void Leave()
    {
        if (HasFocus)
            Host.Service<TextFocus>().MoveTo(null);
    }

    void IPressHandler.OnClick(PointerEvent touch) => Focus();

    internal void End()
    {
        Show();
        Tell(Ended, Value);
    }

    protected override void OnUpdate()
    {
        if (!HasFocus)
            return;

        var input = Host.Input;
        Insert(input.Typed);
        if (input.Strikes(Key.Backspace) && caret > 0)
            Cut(caret - StepBack());
        if (input.Strikes(Key.Delete) && caret < Value.Length)
            Cut(caret);
        MoveCaret(input);
        Show();
        if (input.WentDown(Key.Enter) || input.Strikes(Key.Back))
            Leave();
    }

    protected override void OnDisable() => Show();

    private void MoveCaret(PlayerInput input)
    {
        if (input.Strikes(Key.Left) && caret > 0)
            caret -= StepBack();
        if (input.Strikes(Key.Right) && caret < Value.Length)
            caret += char.IsHighSurrogate(Value[caret]) ? 2 : 1;
        if (input.WentDown(Key.Home))
            caret = 0;
        if (input.WentDown(Key.End))
            caret = Value.Length;
    }

    private int StepBack() => caret > 1 && char.IsLowSurrogate(Value[caret - 1]) ? 2 : 1;

    private void Insert(string typed)
    {
        var room = MaxLength > 0 ? MaxLength - Value.Length : int.MaxValue;
        var fitting = new StringBuilder();
        foreach (var sign in typed.EnumerateRunes())
        {
            if (!Rune.IsControl(sign) && fitting.Length + sign.Utf16SequenceLength <= room)
                fitting.Append(sign);
        }

        if (fitting.Length > 0)
            Change(Value.Insert(caret, fitting.ToString()), caret + fitting.Length);
    }

    /// <summary>Takes out the character at an index.</summary>
    private void Cut(int index) =>
        Change(Value.Remove(index, char.IsHighSurrogate(Value[index]) ? 2 : 1), index);

    private void Change(string value, int nextCaret)
    {
        Value = value;
        caret = nextCaret;
        Tell(Changed, value);
    }

    private void Show()
    {
        Hint?.Node.SetActive(Value == "" && !HasFocus);
        if (Label == null)
            return;

        Label.Value = IsSecret ? new string('•', Value.Length) : Value;
        if (Caret == null)
            return;

        Caret.Node.SetActive(HasFocus && Host.Time.Real % 1 < 0.6);
        var place = Label.CaretAt(caret);
        Caret.AnchoredPosition = place;
        // a text that is too long moves left until the caret is in sight
        var next = HasFocus ? MathF.Min(0, Label.Rect.Size.X - place.X) : 0;
        Label.Rect.AnchoredPosition += new Vector2(next - shift, 0);
        shift = next;
    }
}
