namespace Velmora.MiniGames.Manifold;

// What a board is made of.
public sealed partial class ManifoldGame
{
    /// <summary>Keypad, rotary phone, door code lock, suitcase and safe.</summary>
    public enum Dev { Pad, Phone, Lock, Vali, Safe }

    /// <summary>The task on a device. No board uses <see cref="Up"/>, which plays like <see cref="Look"/>.</summary>
    public enum Kind { Up, Look, Jam, Call, Log, Set, Feel, Card }

    public enum Mode { Order, Code, Lock, Vali, Safe }

    /// <summary>One board. What its kind doesn't use stays empty.</summary>
    public sealed record Def
    {
        public int no;

        /// <summary>The play tier + 1; 0 for the teaching board.</summary>
        public int tier;

        public Dev dev;
        public Kind kind;

        /// <summary>It brings a rule, and says so on a card at its first start.</summary>
        public bool isNew;

        /// <summary>The first of its device and kind: a phone then shows the way to the finger stop.</summary>
        public bool first;

        /// <summary>The number on each key.</summary>
        public int[] keys = [];

        /// <summary>A keypad's keys in the order to press them, or a phone's stuck digits in the order to free them.</summary>
        public int[] order = [];

        /// <summary>The place of each key, in reading order. Empty: key i is at place i.</summary>
        public int[] slot = [];

        public int[] code = [];
        public int[] admin = [];

        /// <summary>What a suitcase's wheels show at first.</summary>
        public int[] start = [];

        /// <summary>The customer's calls.</summary>
        public (int[] Number, bool Through)[] lines = [];

        public int stuck;

        /// <summary>The safe marks each number that it catches on, and catches harder.</summary>
        public bool mark;

        /// <summary>The safe catches only when it is turned slowly.</summary>
        public bool slow;

        public (string Vi, string En) job, pill;
        public (string Vi, string En)? newLine, goalLine;

        /// <summary>For developers, in Vietnamese.</summary>
        public string note = "";

        public Mode mode => dev is Dev.Pad or Dev.Phone ? kind == Kind.Call ? Mode.Code : Mode.Order : (Mode)dev;
    }
}
