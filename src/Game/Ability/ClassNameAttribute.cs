namespace Varrowmede.Ability;

/// <summary>What a skill file is for.</summary>
public enum ClassTag
{
    ATTACK,

    /// <summary>The wits of a monster.</summary>
    BEHAVIOUR,

    /// <summary>Something that one has, learned or born with.</summary>
    SKILL,

    /// <summary>A state that is laid on somebody.</summary>
    CONTINUE_EFFECTS,

    /// <summary>Changes what an attack sends.</summary>
    PLUGIN,
    OTHERS,
}

/// <summary>Lets the content check tell whether a file names the right kind of skill.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ClassNameAttribute(ClassTag tag) : Attribute
{
    public ClassTag Tag => tag;
}
